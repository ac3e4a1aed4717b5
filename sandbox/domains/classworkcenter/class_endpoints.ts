/*
 * Serves what a teacher does with whole classes of a classwork: follow progress, finish, reopen,
 * publish, withdraw, and take back one student's work. The four stage changes all run through one
 * table of steps and one function, so an endpoint only picks the step. Each request first resolves
 * its classwork for the user and then narrows it to classes or a student. Changes are made
 * directly on the shared classwork objects, so later requests see them.
 */
import type { QorId } from '../../../src/json/qor_json'
import type { ClassworkClass } from '../../classwork/classwork_class'
import { ClassworkRefusal } from '../../classwork/classwork_refusal'
import { classRecord } from '../../classwork/task_records'
import { gradeNames } from '../../school/school'
import { bodyEndpoint, endpoint, type Call, type Endpoint } from '../../server/endpoint'
import { flag, id, list, map, optional, text } from '../../server/kinds'
import { Refusal } from '../../server/refusal'
import { classworkOf } from './classwork_of'

const teacher = 'classworkcenter/teacher'
const publishRoles = `${teacher}/classwork/setting/publish/roles`
const ofTask = { classworkId: id }
/**
 * `classIds` may be left out, which `take` reads as every class of the user's that allows the
 * step.
 */
const ofClasses = { classworkId: id, classIds: optional(list(id)) }

/** What a class has to be for a step, and what it becomes. */
const steps = {
  finish: { allows: (one) => one.canFinish, to: 'finished', name: '结束作业' },
  reopen: { allows: (one) => one.stage === 'finished', to: 'open', name: '回退' },
  publish: { allows: (one) => one.stage === 'finished', to: 'published', name: '公布成绩' },
  withdraw: { allows: (one) => one.stage === 'published', to: 'finished', name: '取消公布' },
} satisfies Record<
  string,
  { allows: (one: ClassworkClass) => boolean; to: ClassworkClass['stage']; name: string }
>

/** Classes that are named all have to allow it. Without names, those of the user's that do. */
function take(
  step: keyof typeof steps,
  call: Call,
  { classworkId, classIds = [] }: { classworkId: QorId; classIds: QorId[] | undefined },
): void {
  const { allows, to, name } = steps[step]
  const classwork = classworkOf(call, classworkId)
  // All names are resolved before any stage changes, so a lookup that throws leaves every class as
  // it was.
  const named = classIds.map((classId) => classwork.classOf(call.user, classId))
  // One unfit class refuses the whole request. With stages finished, finished and open, publishing
  // all three by name changes none of them.
  const unfit = named.find((one) => !allows(one))
  if (unfit) throw new Refusal('CLASSWORK_STATUS_INVALID', `${unfit.classorg.name}当前不能${name}`)
  // An empty list counts as no names. In the same example, publishing without names changes the
  // two finished classes and skips the open one. If no class allows the step, nothing happens and
  // no error is raised.
  const classes = named.length > 0 ? named : classwork.classesOf(call.user).filter(allows)
  for (const one of classes) one.stage = to
}

export const classEndpoints: Endpoint[] = [
  endpoint(
    'POST',
    `${teacher}/markingProgress/myClassProgress`,
    { query: ofTask },
    (call, { classworkId }) =>
      classworkOf(call, classworkId)
        .classesOf(call.user)
        .map((one) => classRecord(one, call.user)),
  ),
  endpoint('POST', `${teacher}/markingProgress/finish`, { query: ofClasses }, (call, params) =>
    take('finish', call, params),
  ),
  endpoint(
    'POST',
    `${teacher}/markingProgress/publish`,
    { query: { ...ofClasses, publish: flag } },
    (call, params) => take(params.publish ? 'publish' : 'withdraw', call, params),
  ),
  bodyEndpoint(
    'POST',
    `${teacher}/markingSetting/reopenFinishedClasswork`,
    { body: map(ofClasses) },
    (call, params) => take('reopen', call, params),
  ),
  endpoint(
    'GET',
    publishRoles,
    { query: ofTask },
    (call, { classworkId }) => classworkOf(call, classworkId).publishRoles,
  ),
  bodyEndpoint('POST', publishRoles, { body: list(text), query: ofTask }, (call, roles, query) => {
    const classwork = classworkOf(call, query.classworkId)
    // Only who leads the classwork may set the roles. The check comes before the assignment, and
    // the sent list replaces the old one as a whole.
    if (!classwork.isLedBy(call.user)) throw new ClassworkRefusal('PERMISSION_DENIED')
    classwork.publishRoles = roles
  }),
  endpoint('GET', `${teacher}/monitor/classInfo`, { query: ofTask }, (call, { classworkId }) =>
    classworkOf(call, classworkId)
      .givenBy(call.user)
      .map(({ classorg }) => ({
        classId: classorg.id,
        className: classorg.name,
        gradeName: gradeNames[classorg.gradeCode] ?? '',
      })),
  ),
  endpoint(
    'GET',
    `${teacher}/monitor/stuInfo`,
    { query: { ...ofTask, classId: id } },
    (call, { classworkId, classId }) => {
      // A student without a hand-in has no `way`, so the button is shown for them too; it is
      // hidden only for work handed in on paper. Whether it can be pressed is decided apart, by
      // `canTakeBack`.
      const of = classworkOf(call, classworkId).classOf(call.user, classId)
      // those who have handed in come first
      return [...of.handIns.map(({ student }) => student), ...of.missingStudents].map(
        (student) => ({
          stuId: student.id,
          stuName: student.name,
          stuNo: student.stuNo,
          revertButton: {
            show: of.handInOf(student)?.way !== 'PAPER',
            enable: of.canTakeBack(student),
          },
        }),
      )
    },
  ),
  endpoint(
    'GET',
    `${teacher}/monitor/revertStuClasswork`,
    { query: { ...ofTask, stuId: id } },
    (call, { classworkId, stuId }) => {
      // The request names no class; it comes from looking up the student.
      const { student, of } = classworkOf(call, classworkId).studentOf(call.user, stuId)
      // The same test that enables the button in `stuInfo`, asked again because the state may have
      // changed since that list was loaded.
      if (!of.canTakeBack(student)) {
        throw new Refusal('CLASSWORK_STATUS_INVALID', `${student.name}的作业当前不能重开`)
      }
      of.takeBack(student)
    },
  ),
]
