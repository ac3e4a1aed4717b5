import { type Bench, timesFigure } from '../bench/bench'
import { timesToNextAnswer } from '../bench/next_answer'
import { MarkingScreen } from '../pages/marking_screen'
import type { Rig } from '../rig'

const answers = 30

/** How long a teacher waits for the next answer, with pictures that take their time. */
export const bench: Bench = {
  'next answer': async (rig) => [await measure(rig, await open(rig), 100)],

  'next answer with a stroke and 100 ms to the server': async (rig) => {
    const screen = await open(rig)
    await rig.school.delay('', 100, { every: true })
    return [await measure(rig, screen, 300, () => screen.draw())]
  },

  'next answer with the processor slowed four times': async (rig) => {
    const screen = await open(rig)
    await rig.devtools.send('Emulation.setCPUThrottlingRate', { rate: 4 })
    return [await measure(rig, screen, 200)]
  },
}

async function open({ app, school }: Rig): Promise<MarkingScreen> {
  await school.delay('GET storage', 200, { every: true })
  return MarkingScreen.open(app, '批阅', '期中联考')
}

async function measure(
  { page }: Rig,
  screen: MarkingScreen,
  limit: number,
  before = async () => {},
) {
  const times = await timesToNextAnswer(page, answers, {
    mark: async () => {
      await before()
      await screen.give('全对')
    },
    submit: () => screen.submit(),
  })
  return timesFigure('after "提交"', times, limit)
}
