/*
 * Shows a sheet that sorts students into fixed groups by the text of their evaluation, with a head
 * count and the names in each.
 */
import { ZVCommonSheet } from '../../../kit/sheets/zv_common_sheet'
import { ZVPopupList } from '../../../kit/sheets/zv_popup_list'
import type { HomeworkStudentScoreModel } from '../../models/monitor_student_models'
import './homework_student_score_bottom_sheet.css'

/**
 * These must match the texts of evaluationOf to the letter, and their order is the order on
 * screen. A joined student with status "UN_SUBMIT" and level -1 reads 已提交待修正 and lands in the last
 * group.
 */
const groups = ['A+', 'A', 'B', 'C', '未提交', '已提交待批改', '已提交待修正']

/** The students by their evaluation. Who has another, such as "未参与", is in no group. */
export function HomeworkStudentScoreBottomSheet(props: {
  students: readonly HomeworkStudentScoreModel[]
}) {
  return (
    <ZVCommonSheet title="评价概况" height="75vh">
      <ZVPopupList className="student-score-sheet" tabIndex={0}>
        {groups.map((text) => {
          // An empty group keeps its heading, with a count of 0. Names may repeat within a group,
          // so the position serves as key.
          const members = props.students.filter(({ evaluation }) => evaluation === text)
          return (
            <section key={text}>
              <h3>
                <b>{text}</b>（共<em>{members.length}</em>人）
              </h3>
              <div className="student-score-sheet__names">
                {members.length === 0 && <p>暂无相关学生</p>}
                {members.map(({ name }, at) => (
                  <span key={at}>{name}</span>
                ))}
              </div>
            </section>
          )
        })}
      </ZVPopupList>
    </ZVCommonSheet>
  )
}
