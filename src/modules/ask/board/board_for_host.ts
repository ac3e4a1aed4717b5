// No function crosses the channel: for the host app, the pages' callbacks are messages.
import { QorFile } from '../../../common/file/qor_file'
import { host } from '../../../host/current_host'
import type { QorJsonValue } from '../../../json/qor_json'
import { kind, qorModel } from '../../../json/qor_model'
import {
  RecordBoardData,
  type StuNoteBoardArguments,
  type TchRecordBoardArguments,
} from './board_arguments'

/**
 * Both readers take their picture addresses through this one list type.
 */
const urls = kind.list(kind.text)

export function readRecordBoard(sent: QorJsonValue | undefined): TchRecordBoardArguments {
  return {
    ...qorModel({ arguments: RecordBoardData, askUrls: urls })(sent),
    // The two callbacks share one route, so the host can tell them apart just by whether
    // `filePath` is set.
    callBack: () => tell('/TchRecordBoardPage'),
    recordCallback: (path) => tell('/TchRecordBoardPage', path),
  }
}

export function readNoteBoard(sent: QorJsonValue | undefined): StuNoteBoardArguments {
  return {
    ...qorModel({ imageUrls: urls, askUrls: urls })(sent ?? {}),
    // A picture takes precedence over a film. The message goes out after the file is written; if
    // writing fails, the promise rejects and nothing is sent. With neither, the route is still
    // reported, without a path.
    callBack: async (image, videoPath) =>
      tell('/StuNoteBoardPage', image ? await store(image) : videoPath),
  }
}

async function store(image: Uint8Array): Promise<string> {
  const path = await QorFile.saveFilePath(`${Date.now()}.png`, 'ZVImageDir')
  await host().files.write(path, new Blob([image.slice()], { type: 'image/png' }))
  return path
}

function tell(route: string, filePath?: string): void {
  // The host's answer is not waited for.
  void host().commonChannel.invoke('boardResult', { route, filePath })
}
