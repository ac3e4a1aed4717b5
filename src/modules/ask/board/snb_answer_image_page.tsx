import { QorSafeStack } from '../../../common/page/qor_safe_stack'
import type { PageProps } from '../../../kit/navigation/qor_routes'
import { useLayer } from '../../../kit/navigation/zv_navigator_view'
import { HDThumbnails } from '../../homework/media/hd_thumbnails'

/** The pictures of an answer or a conversation, of which one goes onto the board. */
export function SNBAnswerImagePage({ args }: PageProps<'/SNBAnswerImagePage'>) {
  const layer = useLayer<'/SNBAnswerImagePage'>()
  return (
    <QorSafeStack title={args.title}>
      <div style={{ padding: '12px max(12px, var(--column-inset))', overflowY: 'auto' }}>
        <HDThumbnails urls={args.imageUrls} columns={4} onTap={(url) => layer.close(url)} />
      </div>
    </QorSafeStack>
  )
}
