import { observable, observableRef } from 'mobx'
import { kind, qorModel, type QorRead } from '../../../../json/qor_model'
import { type ListedVideo, VideoModel } from '../../../ask/model/video_model'

const guideName = '导学视频'
const guideSeq = -1

const SentQuestion = qorModel({
  /** Its number within the whole task. */
  totalSeq: kind.orElse(kind.id, 0),
  name: kind.text,
  questionId: kind.lenient.text,
  videos: kind.named('vodVideos', kind.whole(VideoModel)),
  /** It offers extension training. */
  showOutwardBound: kind.flag,
  questionSource: kind.orElse(kind.text, 'HOLIDAY_HOMEWORK'),
})

/** One question with its videos. Editing replaces that list, and observers follow. */
export type QuestionModel = QorRead<typeof SentQuestion> & { isGuide: boolean }
export const QuestionModel = kind.into(SentQuestion, (sent) => watched({ ...sent, isGuide: false }))

/** One section of a task. */
export const SectionModel = qorModel({
  name: kind.text,
  seq: kind.int,
  questionModel: kind.named('questions', kind.list(QuestionModel)),
})
export type SectionModel = QorRead<typeof SectionModel>

/** The videos that belong to no question stand first, as a section with one question. */
export function guideSection(videos: VideoModel[]): SectionModel {
  const question = watched({ ...SentQuestion({}), name: guideName, videos, isGuide: true })
  return { name: guideName, seq: guideSeq, questionModel: [question] }
}

export function isGuideSection({ seq }: SectionModel): boolean {
  return seq === guideSeq
}

/** All videos in their order, each with a `showTitle` after its question: "第3题(2)". */
export function numberedVideos(sections: readonly SectionModel[]): ListedVideo[] {
  return sections.flatMap((section) =>
    section.questionModel.flatMap(({ name, videos }) =>
      videos.map((video, at) => ({
        ...video,
        showTitle: `${isGuideSection(section) ? guideName : name}(${at + 1})`,
      })),
    ),
  )
}

function watched(question: QuestionModel): QuestionModel {
  return observable(question, { videos: observableRef })
}
