// The shared views on one page, with what no screen of the app asks of them yet.
import { useState } from 'react'
import { QorCommonTextField } from '../../src/common/input/qor_common_text_field'
import { QorSearchBar, QorSearchFilter } from '../../src/common/input/qor_search_bar'
import { ZVDismissible } from '../../src/common/list/zv_dismissible'
import type { QorColumn } from '../../src/common/table/qor_table'
import { QorTableList } from '../../src/common/table/qor_table_list'
import { QorTableSort } from '../../src/common/table/qor_table_sort'
import { QorTabBar } from '../../src/common/tabs/qor_tab_bar'
import { QorTabViews } from '../../src/common/tabs/qor_tab_views'
import { ReadMoreText } from '../../src/common/text/read_more_text'
import { ZVToast } from '../../src/kit/feedback/zv_toast'
import { zvNavigator } from '../../src/kit/navigation/zv_navigator'

/**
 * Six tabs, enough to overflow a phone's width, though only the first three have content. The
 * third carries a badge of 120.
 */
const tabs = ['表格', '输入', '文件', '第四个标签', '第五个标签', '第六个标签'].map(
  (label, value) => ({
    value,
    label,
    badge: value === 2 ? 120 : 0,
  }),
)

/**
 * Numbers fall as the index rises: index 1 ends in 998 and index 299 in 700. Sorting by number
 * therefore visibly reverses the list, and the empty number of index 0 tests where a missing value
 * goes.
 */
const students = Array.from({ length: 300 }, (_, index) => ({
  name: `学生${index}`,
  stuNo: index === 0 ? '' : `20260000000000000${999 - index}`,
}))
type Student = (typeof students)[number]

const sort = new QorTableSort({ stuNo: (student: Student) => student.stuNo })
/**
 * Only the column with a `sortKey` can be sorted, and the key must be one that `sort` knows. The
 * minimum widths add up to 432 px, more than a phone 390 px wide can show. The line break in one
 * title tests a header of two lines.
 */
const columns: QorColumn<Student, 'stuNo'>[] = [
  { title: '学生姓名', cell: (student) => student.name, minWidth: 80 },
  { title: '学号', cell: (student) => student.stuNo, sortKey: 'stuNo', flex: 2, minWidth: 160 },
  { title: '提交\n时间', cell: () => '2026-12-26 11:58', minWidth: 72 },
  { title: '设备', cell: () => '平板', minWidth: 120 },
]

/**
 * Has the name that the test's `app.openTrial` shares. A duration of 0 spares the tests a
 * transition.
 */
export function openTrial(): void {
  zvNavigator.push({ kind: 'page', transition: 'fade', duration: 0, build: () => <Trial /> })
}

/**
 * The strip and the views share one `selected`, so a tap on a tab and a swipe between views both
 * move the two together. The list of contents ends at index 2, so the later tabs get `undefined`
 * and stay empty.
 */
function Trial() {
  const [selected, select] = useState(0)
  const table = <QorTableList columns={columns} rows={students} sort={sort} look="light" />
  return (
    <div style={{ display: 'flex', flexDirection: 'column', height: '100%' }}>
      <QorTabBar tabs={tabs} selected={selected} onSelect={select} />
      <QorTabViews tabs={tabs} selected={selected} onSelect={select}>
        {(index) => [table, <Inputs key={1} />, <Files key={2} />][index]}
      </QorTabViews>
    </div>
  )
}

/**
 * Both texts are held here and passed back down as values, which is what lets the clear button
 * empty the search box. The second strip has a fixed selection and ignores taps, since only its
 * look is wanted. The two paragraphs are one that fits a line and one, with a link, that has to be
 * folded.
 */
function Inputs() {
  const [search, setSearch] = useState('')
  const [password, setPassword] = useState('')
  return (
    <>
      <QorSearchBar
        placeholder="输入练习名称"
        value={search}
        onChange={setSearch}
        onSubmit={(text) => ZVToast.show(`搜索${text}`, { icon: 'success' })}
      >
        <QorSearchFilter onTap={() => ZVToast.show('暂无内容', { position: 'bottom' })} />
      </QorSearchBar>
      <QorTabBar look="pills" tabs={tabs.slice(0, 2)} selected={0} onSelect={() => {}} />
      <div style={{ padding: 14, background: 'var(--main-color)' }}>
        <ReadMoreText text="一行就够了" />
        <ReadMoreText text={`见 https://school.test/a ${'每天朗读课文十分钟。'.repeat(14)}`} />
      </div>
      <QorCommonTextField
        title="新密码"
        hintText="请输入新密码"
        value={password}
        onChanged={setPassword}
        errorText="密码太短"
        helperText="8到20位"
        needEyeBtn
      />
    </>
  )
}

/**
 * A row whose removal waits for a second step: the swipe uncovers the button, and `confirmDismiss`
 * stays pending until the button is pressed. It resolves only with true. Swiping back leaves the
 * promise open.
 */
function Files() {
  const [removed, setRemoved] = useState(0)
  // Created once and kept in state, so the button and the waiting promise use the same target even
  // after a render.
  const [confirmation] = useState(() => new EventTarget())
  return (
    <>
      <ZVDismissible
        background={
          <button onClick={() => confirmation.dispatchEvent(new Event('yes'))}>删除</button>
        }
        confirmDismiss={() =>
          new Promise((resolve) => confirmation.addEventListener('yes', () => resolve(true)))
        }
        onDismissed={() => setRemoved((count) => count + 1)}
      >
        <div style={{ padding: 20 }}>复习手册.pdf</div>
      </ZVDismissible>
      <p>已删除{removed}个</p>
    </>
  )
}
