import type { Account } from './account'
import type { SandboxState } from './sandbox_state'
import type { Classorg } from './school'

export function managedClasses(state: SandboxState, user: Account): Classorg[] {
  return state.classorgs.filter((one) => one.school === user.job.school && mayManage(user, one))
}

/** The head teacher manages a class, the grade leader a grade, the platform's staff all. */
export function mayManage({ usertypeCode, role, job }: Account, classorg: Classorg): boolean {
  if (usertypeCode !== 'TEACHER') return true
  return job.duties.some(
    (duty) =>
      duty.position === 'HEADTEACHER' &&
      (duty.classorg === classorg ||
        (role === 'GRADELEADER' && duty.gradeCode === classorg.gradeCode)),
  )
}
