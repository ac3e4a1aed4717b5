// A question and a list of attachments on one page, as later screens will have them.
import { HDResource } from '../../src/common/file/hd_resource'
import { QorSafeStack } from '../../src/common/page/qor_safe_stack'
import { QorLatextWebview } from '../../src/common/question/qor_latext_webview'
import type { QorJsonMap } from '../../src/json/qor_json'
import { QorRouter } from '../../src/kit/navigation/qor_router'
import { HDFileCell } from '../../src/modules/homework/hd_file_cell'

/**
 * Takes plain JSON values, because the test passes its arguments as text into the page.
 */
export async function openTrial(question: string, files: QorJsonMap[]): Promise<void> {
  // The resources keep the order of the files, and a single failure stops the page from opening.
  const resources = await Promise.all(files.map((file) => HDResource.initWithDic(file)))
  // The jump is not awaited, so the caller has to wait for the page's content itself.
  void QorRouter.fadeJump(() => (
    <QorSafeStack title="题目与附件">
      <div
        style={{ display: 'grid', gap: 8, alignContent: 'start', padding: 16, overflow: 'auto' }}
      >
        <QorLatextWebview html={question} />
        {resources.map((resource) => (
          <HDFileCell key={resource.path} resource={resource} />
        ))}
      </div>
    </QorSafeStack>
  ))
}
