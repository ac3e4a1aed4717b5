/*
 * Turns the server's reply into the model that both reading pages work on. The map is checked and
 * read first; then each question gets a path on the device and becomes an article, which settles
 * whether the server's recording or a local one counts. The paths depend on the user, the homework
 * and the question alone, so a later visit finds what an earlier one recorded.
 */
import { AHQuestionModel } from '../../../audio_homework/ah_correct_model'
import { addresses, requiredFlag, requiredText } from '../../../audio_homework/correction_record'
import { QorFile } from '../../../common/file/qor_file'
import { ZVFormatter } from '../../../common/format/zv_formatter'
import type { QorJsonMap } from '../../../json/qor_json'
import { kind, qorModel, type QorRead } from '../../../json/qor_model'
import { QorUser } from '../../../model/qor_user'
import { AHArticle } from './ah_article'

const AHInfo = qorModel({
  homeworkId: kind.orElse(kind.id, 0),
  /** What the teacher asks of the reading. */
  comment: kind.text,
  level: kind.optional(kind.into(kind.real, Math.trunc)),
  status: requiredText,
  unSubmitStatus: kind.optional(kind.text),
  modified: requiredFlag,
  questions: kind.required(kind.whole(AHQuestionModel)),
  tchComment: requiredText,
  tchVoiceUrl: addresses,
})
type AHInfo = QorRead<typeof AHInfo>

/** A reading homework, as the student gets it. */
export class AHInfoModel {
  readonly info: AHInfo
  readonly articles: readonly AHArticle[]
  /** A running recording goes here, beside the articles' files. */
  readonly takePath: string

  /**
   * Private, because the articles need file lookups that a constructor can't wait for;
   * `initWithMap` finishes them first.
   */
  private constructor(info: AHInfo, articles: AHArticle[], takePath: string) {
    this.info = info
    this.articles = articles
    this.takePath = takePath
  }

  /** Rejects when the reply is incomplete, or the device has no place for files. */
  static async initWithMap(map: QorJsonMap): Promise<AHInfoModel> {
    const info = AHInfo(map)
    const articles = info.questions.map(async (question, at) => {
      const { name, questionSeq } = question
      // Questions may share a name, and their files must not. The first keeps the plain path and
      // later ones add their `questionSeq`: two questions "春" in homework 5 get "5_春" and "5_春_2".
      // The names compared are those the server sent, as the numeral for display is put into a
      // copy.
      const isRepeated = info.questions.findIndex((one) => one.name === name) < at
      const path = await pathOf(`${info.homeworkId}_${name}${isRepeated ? `_${questionSeq}` : ''}`)
      return AHArticle.init({ ...question, name: ZVFormatter.formatterChineseByNum(at + 1) }, path)
    })
    // `Promise.all` keeps the order of the questions, so an article's index is also its
    // question's. One failed article rejects the whole model.
    return new AHInfoModel(info, await Promise.all(articles), await pathOf('take'))
  }
}

/**
 * The folder carries the user's id, which keeps students who share a device apart. Recordings that
 * wait for upload are found again by this path alone.
 */
function pathOf(name: string): Promise<string> {
  return QorFile.saveFilePath(`${name}.mp3`, ['ZVAudioDir', String(QorUser.instance.id)])
}
