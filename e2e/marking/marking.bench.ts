import type { Bench } from '../bench/bench'
import { nextAnswerRows } from '../bench/next_answer'
import { MarkingScreen } from '../pages/marking_screen'

export const bench: Bench = nextAnswerRows((app) => MarkingScreen.open(app, '批阅', '期中联考'))
