import type { QorId } from '../../../src/json/qor_json'
import type { SandboxState } from '../../school/sandbox_state'
import { Refusal } from '../../server/refusal'
import { EarlierWork } from '../earlier_work'
import type { ExamPaper } from '../exam_paper'
import { type Machine, machineAccount, MachineJob } from './machine_job'

/** The machine's jobs in all exams. They move on only when `advance` is called. */
export class MachineMarking {
  private readonly jobs = new Map<ExamPaper, MachineJob[]>()
  private readonly machine: Machine

  constructor(state: SandboxState) {
    const account = machineAccount(state.account('operator'))
    this.machine = { account, work: new EarlierWork(state.sheets, Date.now()) }
  }

  jobsOf(paper: ExamPaper, classId?: QorId): MachineJob[] {
    const jobs = this.jobs.get(paper) ?? this.begin(paper)
    return jobs.filter(
      ({ examClass }) => classId === undefined || examClass.classorg.id === classId,
    )
  }

  job(paper: ExamPaper, classId: QorId, questionType: string): MachineJob {
    const found = this.jobsOf(paper, classId).find((job) => job.questionType === questionType)
    if (!found) throw new Refusal('FAILURE', '该班级的这一题型没有智能阅卷设置')
    return found
  }

  /** Why the job can't be started now; empty when it can. */
  obstacle(job: MachineJob): string {
    const { examClass, paper, questionType } = job
    if (examClass.status !== 'MARKINGSETTING') return '本班已开启网阅'
    if (examClass.students.length === 0) return '请先上传答题卡'
    const busy = this.jobsOf(paper).find(
      (one) => one.questionType === questionType && one.status === 'MARKING',
    )
    return busy ? `${busy.examClass.classorg.name}智能阅卷未结束` : ''
  }

  /** Every running job looks at so many more of a hundred answers. */
  advance(percent: number): void {
    for (const job of [...this.jobs.values()].flat()) {
      if (job.status === 'MARKING') job.advance(percent)
    }
  }

  /** In the first class the first job is done, and the teacher has marked what it left. */
  private begin(paper: ExamPaper): MachineJob[] {
    const { classes, machineTypes } = paper.plan
    const jobs = classes.flatMap((examClass) =>
      machineTypes.map((type) => new MachineJob(paper, examClass, type, this.machine)),
    )
    this.jobs.set(paper, jobs)
    const [first] = jobs
    first?.start()
    first?.advance(100)
    for (const mission of first?.missions() ?? []) {
      if (mission.isWaiting) this.machine.work.mark(mission, mission.assignee)
    }
    return jobs
  }
}
