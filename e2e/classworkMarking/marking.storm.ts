import { AnswerPictures } from '../../sandbox/classwork/answer_pictures'
import { Classworks } from '../../sandbox/classwork/classworks'
import { ClassworkMarkingScreen } from '../pages/classwork_marking_screen'
import type { Rig } from '../rig'
import type { StoredResult } from '../storm/ledger'
import type { Storm, StormDriver } from '../storm/storm'
import { takeOffer, type Teacher } from '../storm/teacher'

const classwork = '周末作业（第十六周）'
/** No question of it is worth less. */
const full = 5

export const storm: Storm = {
  'by question': (rig) => driver(rig, '1'),
  'by student': (rig) => driver(rig),
}

function driver(rig: Rig, question?: string): StormDriver {
  const { app } = rig
  const screen = new ClassworkMarkingScreen(app)
  const scribble = (teacher: Teacher, share?: number) =>
    teacher.scribble(app.button('画笔'), screen.board, share)
  const goOn = () => takeOffer(app, ['下一题', '下一学生', '重试'])
  return {
    enter: async () => {
      await screen.enterClass({ classwork, ...(question && { question }) })
      await app.button('展开工具').click()
    },
    score: async (teacher) => {
      await goOn()
      await scribble(teacher)
      const score = teacher.judge(full)
      const name = String(score)
      await teacher.give(screen.columns.getByRole('button', { name, exact: true }), score)
    },
    handIn: async (teacher) => {
      await goOn()
      await teacher.handIn(app.button('提交'))
    },
    drawDraft: async (teacher) => {
      if (!(await screen.sheet.isVisible())) await scribble(teacher, 1)
    },
    stored: async () => storedResults(rig),
  }
}

function storedResults({ state, address }: Rig): StoredResult[] {
  const work = state.part(Classworks).all.find(({ plan }) => plan.name === classwork)
  if (!work) return []
  const pictures = new AnswerPictures(state, address, work)
  return work.classes
    .flatMap(({ handIns }) => handIns.flatMap(({ answers }) => answers))
    .filter(({ result }) => result)
    .map((answer) => {
      const { handIn, markingDataUrl = '', saves } = answer.mission
      return {
        picture: `${pictures.ofItems(answer)[0]?.[0]}?modifyTime=${handIn.modifyTime}`,
        score: Number(answer.result?.itemScores[0]),
        strokeFile: markingDataUrl,
        saves,
      }
    })
}
