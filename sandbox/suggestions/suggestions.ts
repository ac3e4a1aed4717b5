/*
 * Keeps the suggestions of all schools in one list, with their answers. It starts from
 * `firstSuggestions`; `submit` adds to its front, and `handle` answers one that it finds through
 * `inboxOf`, so the inbox's limits of permission and school hold for answering as well. Whatever
 * isn't allowed ends in a `Refusal`, thrown before the list or a suggestion is changed.
 */
import type { QorJsonMap } from '../../src/json/qor_json'
import type { Account } from '../school/account'
import { modulePermissions } from '../school/records'
import type { SandboxState } from '../school/sandbox_state'
import { Refusal } from '../server/refusal'
import { firstSuggestions } from './first_suggestions'
import type { Handling, Submitter, Suggestion } from './suggestion'

/** The complaints and suggestions of all schools, and what was answered. */
export class Suggestions {
  private nextId = 1846302517740590001n
  /** The newest first. */
  private readonly all: Suggestion[]
  private readonly state: SandboxState

  constructor(state: SandboxState) {
    this.state = state
    // The ids rise from the newest to the oldest here, but with time for those submitted later, so
    // they can't be used for sorting.
    this.all = firstSuggestions(state).map((one) => ({ ...one, id: this.nextId++ }))
  }

  sentBy(user: Account): Suggestion[] {
    // Compared by identity: a copy of the account would find nothing.
    return this.all.filter(({ submitter }) => submitter === user)
  }

  inboxOf(user: Account): Suggestion[] {
    demand(modulePermissions(user).SUGGESTION_ACCEPTANCE)
    return this.all.filter(({ school }) => school === user.job.school)
  }

  submit(user: Account, comment: string, fileUrls: string[], phoneNumber: string): void {
    demand(modulePermissions(user).SUGGESTION_AND_REPLY)
    // The entry is complete before `unshift` runs, so an empty comment or an unknown picture
    // leaves the list as it was; only an id is used up.
    this.all.unshift({
      id: this.nextId++,
      school: user.job.school,
      submitter: user,
      children: [],
      comment: filled(comment),
      pictures: this.pathsOf(fileUrls),
      phoneNumber,
      time: Date.now(),
      handling: undefined,
    })
  }

  handle(
    by: Account,
    id: string,
    status: Handling['status'],
    remarks: string,
    fileUrls: string[],
  ): void {
    const suggestion = this.inboxOf(by).find((one) => String(one.id) === id)
    if (!suggestion) throw new Refusal('SUGGESTION_NOT_FOUND', '该投诉建议不存在')
    // An answer is final, also one with the status `UN_SOLVE`.
    if (suggestion.handling) throw new Refusal('SUGGESTION_SOLVED', '该投诉建议已被处理')
    const pictures = this.pathsOf(fileUrls)
    suggestion.handling = { by, status, remarks: filled(remarks), pictures, time: Date.now() }
  }

  /**
   * `isSolved` tells that there is an answer, not that it was favourable: a declined suggestion
   * has `isSolved` true and `handleStatus` `UN_SOLVE`.
   */
  record(origin: string, suggestion: Suggestion): QorJsonMap {
    const { id, comment, phoneNumber, handling } = suggestion
    const addresses = (paths: string[]) =>
      paths.map((path) => this.state.storage.address(origin, path))
    return {
      id,
      comment,
      fileUrls: addresses(suggestion.pictures),
      suggestUser: personRecord(suggestion.submitter),
      submitDatetime: suggestion.time,
      phoneNumber,
      isSolved: handling !== undefined,
      handleStatus: handling?.status ?? null,
      remarkUser: handling ? { id: handling.by.id, name: handling.by.name } : null,
      remarks: handling?.remarks ?? '',
      remarkFileUrls: addresses(handling?.pictures ?? []),
      remarkDatetime: handling?.time ?? null,
      childInfos: suggestion.children.map(childRecord),
    }
  }

  private pathsOf(urls: string[]): string[] {
    return urls.map((url) => {
      // Clients may send a full address or a bare path. Of an address only the decoded pathname
      // counts, without its leading slash and any query: `/a/b%20c.jpg?x=1` becomes `a/b c.jpg`.
      const path = URL.canParse(url) ? decodeURIComponent(new URL(url).pathname.slice(1)) : url
      if (!this.state.storage.find(path))
        throw new Refusal('RESOURCE_NOT_FOUND', '图片不存在，请重新上传')
      return path
    })
  }
}

function demand(right: boolean): void {
  if (!right) throw new Refusal('NO_PERMISSION', '未开通当前模块权限')
}

function filled(text: string): string {
  if (text.trim() === '') throw new Refusal('COMMENT_EMPTY', '提交内容不能为空')
  return text
}

function personRecord({ id, username, name, usertypeCode, phoneNumber }: Submitter): QorJsonMap {
  return { id, username, name, usertypeCode, phoneNumber }
}

function childRecord({ student, classorg }: Suggestion['children'][number]): QorJsonMap {
  return {
    ...personRecord({ ...student, usertypeCode: 'STUDENT' }),
    schoolId: classorg.school.id,
    schoolName: classorg.school.name,
    gradeCode: classorg.gradeCode,
    classorgId: classorg.id,
    classorgName: classorg.name,
    initpwd: false,
    activated: true,
    graduate: false,
  }
}
