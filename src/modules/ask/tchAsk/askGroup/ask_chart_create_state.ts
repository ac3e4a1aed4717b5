/*
 * Holds the draft of a discussion group and saves it. The draft starts from the route's arguments;
 * `rename`, `remove` and `addMembers` change it in memory, and `save` sends it. After the write,
 * `save` asks for the topic again, so that the caller gets it as the server now has it. `open` has
 * to come before `save`, because both requests and the loading display take the signal that it
 * stores.
 */
import { makeAutoObservable, observableRef } from 'mobx'
import { pageOf } from '../../../../common/list/qor_refresh_list_pages'
import { kind } from '../../../../json/qor_model'
import { ZVLoading } from '../../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../../kit/feedback/zv_toast'
import { Once } from '../../../../kit/life/once'
import { QorRouter } from '../../../../kit/navigation/qor_router'
import type { RouteArguments } from '../../../../kit/navigation/qor_routes'
import { ask } from '../../../../net/ask'
import { QorQACenterNet } from '../../../../net/qor_qacenter_net'
import { write } from '../../../../net/write'
import { counterpartOf, QorAskModel } from '../../model/qor_ask_model'
import type { QorAskUser } from '../../model/qor_ask_user'
import { topicGone } from '../../views/ask_texts'

/** The name and the members of a discussion group, which one request saves. */
export class AskChartCreateState {
  groupName: string
  members: QorAskUser[]
  readonly freeGroup: boolean
  private readonly model: QorAskModel
  private readonly saving = new Once()
  private signal: AbortSignal | undefined = undefined

  constructor(args: RouteArguments['/AskChartCreate']) {
    const { model, type, content = '', dataList = [], freeGroup = false } = args
    // a group that has lost its members shows that it has none
    const counterpart = type === 'edit' ? undefined : counterpartOf(model)
    this.model = model
    this.freeGroup = freeGroup
    this.groupName = content
    // A `dataList` with members wins over the counterpart: a creation that is given two members
    // starts with those two alone.
    this.members = dataList.length === 0 && counterpart ? [counterpart] : dataList
    // `observableRef` tracks the array by reference, so a change has to assign a new array; a
    // `push` into the old one would redraw nothing.
    makeAutoObservable<this, 'model' | 'saving' | 'signal'>(
      this,
      { members: observableRef, model: false, saving: false, signal: false },
      { autoBind: true },
    )
  }

  open(signal: AbortSignal): void {
    this.signal = signal
  }

  rename(name: string): void {
    this.groupName = name
  }

  remove(member: QorAskUser): void {
    // Matched by object, so the argument must come from `members` itself; an equal copy would
    // remove nobody.
    this.members = this.members.filter((one) => one !== member)
  }

  async addMembers(): Promise<void> {
    const { model, members, freeGroup } = this
    const picked = await QorRouter.jumpToPageWithNavigator('/TchGroupMemberPage', {
      arguments: { model, dataList: members, freeGroup },
    })
    // No result leaves the members as they were. A result replaces them whole instead of being
    // appended, since the picker was given the current members to start from.
    if (picked) this.take(picked.selectDTO)
  }

  /** Answers the topic as it has become. Without one, the user has been told why. */
  async save(): Promise<QorAskModel | undefined> {
    if (this.groupName === '') {
      ZVToast.show('请输入讨论组名称')
      return undefined
    }
    return this.saving.run(() => ZVLoading.during(this.saveAndReload(), { signal: this.signal }))
  }

  /**
   * What follows an `await` runs outside the action that MobX made of `addMembers`, so the
   * assignment goes through this method, which is an action of its own.
   */
  private take(members: QorAskUser[]): void {
    this.members = members
  }

  private async saveAndReload(): Promise<QorAskModel | undefined> {
    const { topicId } = this.model
    const members = this.members.map(({ classId = null, id }) => ({ classId, id }))
    const group = { members, name: this.groupName, open: 'true', topicId }
    const saved = await write(QorQACenterNet.post_qacenter_tch_genDiscuss(group), kind.nothing, {
      signal: this.signal,
      isRepeatable: true,
    })
    if (saved.status !== 'done') return undefined
    // One row is enough, as the id names a single topic. An empty page means that it is gone,
    // which the user is told below.
    const params = { id: topicId, pageNum: 1, pageSize: 1 }
    const sender = QorQACenterNet.post_qacenter_tch_question_topicList(params)
    const reloaded = await ask(sender, pageOf(QorAskModel), this.signal)
    if (reloaded.status !== 'done') return undefined
    const [topic] = reloaded.value.rows
    if (!topic) ZVToast.show(topicGone)
    return topic
  }
}
