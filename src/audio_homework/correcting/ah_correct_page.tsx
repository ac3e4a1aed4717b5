/*
 * Joins the shared correcting frame to the reading kind: the state loads and saves, the frame
 * draws, and this page supplies just the articles.
 */
import { useScreenState } from '../../kit/life/use_screen_state'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { useLayer } from '../../kit/navigation/zv_navigator_view'
import { AHArticles } from '../views/ah_articles'
import { CorrectingFrame } from './correcting_frame'
import { reading } from './correcting_kinds'
import { CorrectingState } from './correcting_state'

/** The teacher listens to the articles that each student has read aloud, and answers. */
export function AHCorrectPage({ args }: PageProps<'/AHCorrectPage'>) {
  const layer = useLayer()
  // The state knows nothing of layers, so leaving the page reaches it as a callback.
  const state = useScreenState(() => new CorrectingState(reading, args, () => layer.close()))
  return (
    <CorrectingFrame state={state}>
      {({ record }) => <AHArticles questions={record.questions} />}
    </CorrectingFrame>
  )
}
