/*
 * Opens an exam from the marking tab by its title and one of its entries, then taps on to the
 * state to be pictured. Titles are patterns, so that \d+ takes whatever month the monthly exam
 * bears.
 */
import type { App } from '../pages/app'
import { classCard, openExamEntry } from '../pages/exam_list'
import { tap } from '../pages/touch'
import type { Pictures } from '../pictures/pictures'

async function open(app: App, title: RegExp, entry: string): Promise<void> {
  await app.startAt('考试阅卷')
  await openExamEntry(app, title, entry)
}

export const pictures: Pictures = {
  machine_classes: (app) => open(app, /英语 Unit 8/, '班级列表'),
  machine_progress: async (app) => {
    await open(app, /英语 Unit 8/, '班级列表')
    await tap(classCard(app, '(1)班'), /→/)
    await app.button('继续批阅').waitFor()
  },
  class_operations: (app) => open(app, /初二数学\d+月月考/, '班级列表'),
  finish: (app) => open(app, /初二数学\d+月月考/, '结束考试/公布成绩'),
  audience: async (app) => {
    await open(app, /初二数学\d+月月考/, '结束考试/公布成绩')
    await tap(classCard(app, '(1)班'), '取消公布')
  },
}
