/*
 * Checks that every article is recorded, asks the student to confirm, uploads the recordings and
 * then posts the homework. The articles carry the state between the steps: the upload writes an
 * address into each of them, and the save request reads the addresses back from the same objects,
 * so the upload must end first. The local files go last, after the server has accepted the save,
 * so that a failed try can be repeated from what is still on the device.
 */
import { OssManager } from '../../../common/upload/oss_manager'
import { kind } from '../../../json/qor_model'
import { ZVConfirm } from '../../../kit/alerts/zv_confirm'
import { ZVLoading } from '../../../kit/feedback/zv_loading'
import { ZVToast } from '../../../kit/feedback/zv_toast'
import { QorHomeworkNet } from '../../../net/qor_homework_net'
import { write } from '../../../net/write'
import type { AHArticle } from './ah_article'
import type { AHInfoModel } from './ah_info_model'

/** Hands the homework in, once every article is read and the student agrees. */
export async function submitReading(model: AHInfoModel, signal: AbortSignal): Promise<void> {
  // The first article without a recording, in list order, stops the submission and is the one that
  // the toast names.
  const unread = model.articles.find(({ recorded }) => !recorded)
  if (unread) {
    ZVToast.show(`${unread.title}未完成，请检查`)
    return
  }
  const agrees = await ZVConfirm.ask({
    title: '提交作业',
    message: '请仔细检查作业，确认提交?',
    left: '再想想',
    right: '提交',
    signal,
  })
  if (agrees) await ZVLoading.during(uploadAndSave(model, signal), { signal })
}

async function uploadAndSave({ articles, info }: AHInfoModel, signal: AbortSignal): Promise<void> {
  // Articles without a local file skip the upload and are sent below with the address they already
  // hold.
  const isUploaded = await upload(articles.filter(({ localExist }) => localExist))
  // Leaving during the upload ends here without a toast or a save. Addresses that were already set
  // stay on their articles.
  if (signal.aborted) return
  if (!isUploaded) {
    ZVToast.show('录音上传失败，请重试')
    return
  }
  const questionInfos = articles.map(({ question: { questionSeq }, stuAnswerVoiceUrl }) => ({
    questionSeq,
    stuAnswerVoiceUrl,
  }))
  const sender = QorHomeworkNet.post_homework_student_holidaytask_homework_reading_save({
    questionInfos,
    homeworkId: info.homeworkId,
  })
  const answer = await write(sender, kind.nothing, { signal, isRepeatable: true })
  if (answer.status !== 'done') return
  // Must stay behind the status check: deleting earlier would lose the recordings when the save
  // fails.
  await Promise.all(articles.map((article) => article.deleteFile()))
  ZVToast.show('上传成功')
}

/** Each article keeps its address, so that a second try uploads nothing again. */
async function upload(articles: AHArticle[]): Promise<boolean> {
  // Nothing to upload counts as success, so the save still runs.
  if (articles.length === 0) return true
  const urls = await OssManager.uploadFiles_v2({
    ossPrefixType: 'HOLIDAY_TASK',
    resourceType: 'AUDIO',
    suffix: 'mp3',
    files: articles.map(({ localPath }) => localPath),
    showToast: false,
  })
  // Addresses are matched to articles by position, so the files must be passed in the order of the
  // articles: the second address belongs to articles[1].
  urls?.forEach((url, at) => articles[at]?.setUploaded(url))
  return urls !== undefined
}
