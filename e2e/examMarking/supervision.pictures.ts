/*
 * Builds each picture out of a way to a screen and one more tap. picker and sample lead to the two
 * base screens, for assigning tasks and for sampling answers, and then extends such a way by a
 * button.
 */
import type { App } from '../pages/app'
import { chooseQuestion, countOf, starting, supervise } from '../pages/supervision'
import type { Pictures } from '../pictures/pictures'

async function picker(app: App): Promise<void> {
  await supervise(app, '叶婷婷', '指派')
  await chooseQuestion(app, '题目', '12')
  await app.button('+ 添加老师').click()
  await starting(app, '林晓岚').click()
  await starting(app, '董卫民').click()
}

async function sample(app: App): Promise<void> {
  await supervise(app, '董卫民', '抽样')
  await chooseQuestion(app, '第', '18')
  await app.screen.locator('.zv-white-board__image > *').first().waitFor()
}

/**
 * Runs nothing itself but returns a new way, so the result can be an entry as it is or be called
 * with the app at once, as in assign_rows, which goes on to fill in a number.
 */
function then(way: typeof sample, button: string): typeof sample {
  return async (app) => {
    await way(app)
    await starting(app, button).click()
  }
}

export const pictures: Pictures = {
  assign_question: then((app) => supervise(app, '叶婷婷', '指派'), '题目'),
  assign_rows: async (app) => {
    await then(picker, '确定')(app)
    await countOf(app, '林晓岚').fill('5')
  },
  assign_picker: picker,
  assign_picked: then(picker, '详细'),
  assign_filter: async (app) => {
    await then(picker, '筛选')(app)
    await app.button('云澜市明德中学').click()
    await app.button('云澜市青禾实验学校').waitFor()
  },
  sample_answer: sample,
  sample_questions: then(sample, '第'),
  sample_range: then(sample, '分值'),
  sample_reason: then(sample, '打回'),
}
