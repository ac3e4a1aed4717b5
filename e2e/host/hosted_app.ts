import type { Page } from '@playwright/test'
import { QorJson, type QorJsonValue } from '../../src/json/qor_json'
import { App } from '../pages/app'
import type { ExampleHost } from './example_host'

/** The app in a native host. It has no frame there, in which `inside` could look. */
export class HostedApp extends App {
  private readonly host: ExampleHost

  constructor(page: Page, address: string, host: ExampleHost) {
    super(page, address, page)
    this.host = host
  }

  override open(): Promise<void> {
    return this.host.openApp()
  }

  override back(): Promise<void> {
    return this.host.pressBackKey()
  }

  override hostSends(call: string): Promise<void> {
    const { method, argument } = QorJson.parse(call) as { method: string; argument: QorJsonValue }
    return this.host.tell('QorCommonMethodChannel', method, argument)
  }
}
