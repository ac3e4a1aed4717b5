/*
 * Sets a web frame under a titled bar; the title also names the frame for screen readers, and
 * `QorWebFrame` does the waiting and retrying.
 */
import { ZVScaffold } from '../../kit/frame/zv_scaffold'
import type { PageProps } from '../../kit/navigation/qor_routes'
import { QorWebFrame, QorWebTitle } from './qor_web_frame'

/** One web page under a title: the agreements. */
export function QorCommonWeb({ args: { title, url } }: PageProps<'/QorCommonWeb'>) {
  return (
    <ZVScaffold
      title={<QorWebTitle>{title}</QorWebTitle>}
      backgroundColor="white"
      body={<QorWebFrame url={url} title={title} />}
    />
  )
}
