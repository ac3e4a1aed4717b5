import { QorSafeStack } from '../../common/page/qor_safe_stack'
import { QorAndroidFileView } from '../../common/web/qor_android_file_view'
import type { PageProps } from '../../kit/navigation/qor_routes'

/** Shows a document as the server has it; a copy on the device is not read. */
export function HDFilePreviewPage({ args: resource }: PageProps<'/HDFilePreviewPage'>) {
  return (
    <QorSafeStack title={resource.name}>
      <QorAndroidFileView fileUrl={resource.path} />
    </QorSafeStack>
  )
}
