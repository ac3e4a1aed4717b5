/*
 * Shows who recommended questions for one paper and how many, by class or for the whole grade. The
 * id is sought among the tasks that the user may audit, then `mayOpen` decides whether the task
 * can be shown yet; either step throws before any summary is made.
 */
import { subjectNames } from '../school/school'
import { Refusal } from '../server/refusal'
import { card, closeButton, heading, table } from '../web/page_parts'
import type { WebPage } from '../web/web_page'
import { mayOpen, Recommendations } from './recommendations'

/** What has been recommended for one paper or task, to the grade or to its classes. */
export const recommendPage: WebPage = {
  types: ['school', 'class', 'combine-school', 'combine-class', 'general-school'].map(
    (scope) => `${scope}-recommend`,
  ),
  content({ state, user, query }) {
    const recommendations = state.part(Recommendations)
    const id = query.get('exampaperId') ?? query.get('mixedId') ?? query.get('recommendId')
    // With no id in the query this looks for 0, which no part has, so `find` refuses.
    const { task, part } = recommendations.find(user, Number(id))
    if (!mayOpen(task)) throw new Refusal('NO_PERMISSION', '当前无权限查看')
    // `combine-class-recommend` counts as a class page too; a missing type gives the grade's.
    const isClass = query.get('type')?.includes('class')
    const rows = isClass
      ? recommendations
          .classSummary(task, part)
          .map((row) => [
            row.gradeName + row.name,
            row.courseTeachers.join('、'),
            row.recommendCount,
          ])
      : recommendations
          .schoolSummary(task)
          .filter(({ course }) => course === part.subjectCode)
          .map((row) => ['全年级', row.recommenders.join('、') || '-', row.recommendCount])
    const note = `${isClass ? '班级推题' : '年级推题'} · ${subjectNames[part.subjectCode] ?? ''}`
    return [
      heading(query.get('name') ?? task.name, note, closeButton),
      card('推题情况', table(['范围', '老师', '题量'], rows)),
    ]
  },
}
