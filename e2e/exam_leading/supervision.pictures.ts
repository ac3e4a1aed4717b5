/*
 * Leads to the screens for assigning tasks and for sampling answers, and adds one tap or more for
 * each picture. The sandbox is handed through every step because openAssign and openSample take it
 * along with an account name.
 */
import type { Sandbox } from '../../sandbox/start_sandbox'
import type { App } from '../pages/app'
import { chooseQuestion, countOf, openAssign, openSample, starting } from '../pages/supervision'
import type { Pictures } from '../pictures/pictures'

async function picker(app: App, sandbox: Sandbox): Promise<void> {
  await openAssign(app, sandbox, 'md_j02_physics_1')
  await chooseQuestion(app, '题目', '12')
  await app.button('+ 添加老师').click()
  await starting(app, '林晓岚').click()
  await starting(app, '董卫民').click()
}

async function sample(app: App, sandbox: Sandbox): Promise<void> {
  await openSample(app, sandbox, 'md_j02_math_1')
  await chooseQuestion(app, '第', '18')
  await app.screen.locator('.zv-white-board__image > *').first().waitFor()
}

/**
 * Returns a function and runs nothing yet. The given way comes first and the tap after it, both
 * with the app and sandbox of the later call.
 */
function then(way: typeof sample, button: string): Pictures[string] {
  return async (app, sandbox) => {
    await way(app, sandbox)
    await starting(app, button).click()
  }
}

export const pictures: Pictures = {
  assign_question: then((app, sandbox) => openAssign(app, sandbox, 'md_j02_physics_1'), '题目'),
  assign_rows: async (app, sandbox) => {
    // The extended way is called at once here, because a number has to be filled in after the tap.
    await then(picker, '确定')(app, sandbox)
    await countOf(app, '林晓岚').fill('5')
  },
  assign_picker: picker,
  assign_picked: then(picker, '详细'),
  assign_filter: async (app, sandbox) => {
    await then(picker, '筛选')(app, sandbox)
    await app.button('云澜市明德中学').click()
    await app.button('云澜市青禾实验学校').waitFor()
  },
  sample_answer: sample,
  sample_questions: then(sample, '第'),
  sample_range: then(sample, '分值'),
  sample_reason: then(sample, '打回'),
}
