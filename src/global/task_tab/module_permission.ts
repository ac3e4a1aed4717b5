import { makeAutoObservable, observableRef } from 'mobx'
import { QorUser } from '../../model/qor_user'
import { QorUserModuleAccess } from '../../model/qor_user_module_access'
import type { QorAnswer } from '../../net/ask'
import { QorUsercenterNet } from '../../net/qor_usercenter_net'
import { askForPost } from '../ask_for_post'

/** Whether the module that a tab shows is open to the user. It is asked with every first page. */
export class ModulePermission {
  private modules: QorUserModuleAccess | undefined
  private readonly module: () => keyof QorUserModuleAccess

  constructor(module: () => keyof QorUserModuleAccess) {
    this.module = module
    makeAutoObservable<ModulePermission, 'modules' | 'module'>(this, {
      modules: observableRef,
      module: false,
    })
  }

  /** True until the server says otherwise. */
  get isGranted(): boolean {
    return this.modules?.[this.module()] ?? true
  }

  /** For a tab that turns to another module. */
  forget(): void {
    this.modules = undefined
  }

  /** Asks while `page` is on its way, which then fails if this does. */
  async checkWith<T>(page: Promise<QorAnswer<T>>, signal: AbortSignal): Promise<QorAnswer<T>> {
    const sender = QorUsercenterNet.get_usercenter_common_loginuserinfo_modulepermission()
    const modules = await askForPost(sender, QorUserModuleAccess, signal)
    if (modules.status !== 'done') return modules
    this.take(modules.value)
    return page
  }

  private take(modules: QorUserModuleAccess): void {
    QorUser.instance.updatePermission(modules)
    this.modules = modules
  }
}
