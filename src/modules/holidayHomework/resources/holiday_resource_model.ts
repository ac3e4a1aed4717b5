/*
 * Turns one flat server map into the list of material sections that a page can show. Each section
 * has its own set of keys in that map, so a table of readers, one for each section, picks the
 * values out and gives all sections the same shape. Inactive sections are then dropped, and the
 * files of the others become resources grouped by kind.
 */
import { HDResource } from '../../../common/file/hd_resource'
import { QorFile } from '../../../common/file/qor_file'
import type { QorJsonMap } from '../../../json/qor_json'
import { kind, qorModel } from '../../../json/qor_model'

/** One kind of a homework's material. */
export interface ResourceSection {
  title: string
  hasFiles: boolean
  /** To the students. */
  isOpen: boolean
  /** 0 until it is published. */
  openTime: number
  /** The files, by their kinds. */
  groups: HDResource[][]
}

/**
 * Builds a reader for one section. After the title come the five keys under which the server sends
 * that section's values, so their order matters: all are strings, and the compiler won't notice
 * two that are swapped. For 课前资料, isOpen is read from preResourceOpen and files from resources.
 */
const section = (
  title: string,
  active: string,
  has: string,
  open: string,
  time: string,
  files: string,
) =>
  kind.into(
    qorModel({
      isActive: kind.named(active, kind.flag),
      hasFiles: kind.named(has, kind.flag),
      isOpen: kind.named(open, kind.flag),
      openTime: kind.named(time, kind.int),
      files: kind.named(files, kind.list(kind.map)),
    }),
    (sent) => ({ ...sent, title }),
  )

/**
 * The order here is the order on the screen. The keys follow no common pattern, so they can't be
 * derived from one another: homeworkResourcesOpen stands beside homeworkResourceOpenTime, and the
 * files of 课后资料 come under answers.
 */
const sections = (homeworkTitle: string) => [
  section(
    '个性化作业',
    'materialActive',
    'hasMaterialContent',
    'start',
    'startTime',
    'materialContent',
  ),
  section(
    '解析资料',
    'materialPlainActive',
    'hasMaterialPlain',
    'materialOpen',
    'materialOpenTime',
    'materialPlain',
  ),
  section(
    homeworkTitle,
    'homeworkResourcesActive',
    'hasHomeworkResources',
    'homeworkResourcesOpen',
    'homeworkResourceOpenTime',
    'homeworkResources',
  ),
  section(
    '课前资料',
    'preResourceActive',
    'hasPreResource',
    'preResourceOpen',
    'preResourceOpenTime',
    'resources',
  ),
  section(
    '课后资料',
    'afterResourceActive',
    'hasAfterResource',
    'afterResourceOpen',
    'afterResourceOpenTime',
    'answers',
  ),
]

export const HolidayResourceModel = {
  /** The sections that are shown, in their order, with the copies that lie on the device. */
  initWithMap(map: QorJsonMap, isTaskResource: boolean): Promise<ResourceSection[]> {
    const sent = sections(isTaskResource ? '打卡任务资料' : '作业资料').map((read) => read(map))
    // Filtering comes first, so no resources are built for an inactive section.
    const shown = sent
      .filter(({ isActive }) => isActive)
      .map(async ({ files, ...facts }) => {
        const resources = await Promise.all(files.map((file) => HDResource.initWithDic(file)))
        return { ...facts, groups: QorFile.sortFile(resources) }
      })
    // Promise.all keeps the order of the sections, whichever of them is ready first.
    return Promise.all(shown)
  },
}
