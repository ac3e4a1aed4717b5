/*
 * Shows the home tabs, and the maintenance notice that appears when a tab is opened after the
 * sandbox went into maintenance.
 */
import { SandboxControl } from '../../sandbox/control_client'
import type { Pictures } from '../pictures/pictures'

export const pictures: Pictures = {
  home: (app) => app.start(),
  maintenance: async (app, sandbox) => {
    await app.start()
    await app.shows('班级分析')
    await new SandboxControl(sandbox.controlUrl).maintenance({ circuit: true, flag: true })
    await app.tab('个人中心').click()
    await app.shows('网站维护中')
  },
}
