import type { Control, Sight } from './fingers'

/** How many are tapped of the rows of a long list, of the cards, which differ more, and of tabs. */
const few = { rows: 3, cards: 8, tabs: 6 }
/** More different labels of one kind are rows, not entries. */
const mostEntries = 12

/** Knows what has been tapped, and what comes next. */
export class Tapped {
  private readonly groups = new Map<string, Set<string>>()

  next(sight: Sight): Control | undefined {
    const open = sight.controls.filter((control) => {
      const { members, member, most } = this.placeOf(sight, control)
      const isShown = control.isChosen && (control.isTab || isCard(control))
      return !isShown && !isSpared(control) && !members.has(member) && members.size < most
    })
    return open.toSorted((one, other) => rankOf(one) - rankOf(other))[0]
  }

  /** Answers the step that takes it back. */
  add(sight: Sight, control: Control): () => void {
    const { members, member } = this.placeOf(sight, control)
    members.add(member)
    return () => void members.delete(member)
  }

  /** Tabs are tried under every title; all else once for its route, and for each of a few cards. */
  private placeOf({ route, title, isPage, controls }: Sight, control: Control) {
    const { kind, label, owner, tabs, isTab } = control
    const place = (group: string, member: string, most: number) => {
      const key = [route, isPage ? '' : withoutNumbers(title), tabs, kind, group].join()
      const members = this.groups.get(key) ?? new Set<string>()
      this.groups.set(key, members)
      return { members, member, most }
    }
    if (isTab) return place(title + owner, label.replace(/ \(\d+\)$|\d+\+?$/, ''), few.tabs)
    if (isCard(control)) return place('', label.slice(0, 22), few.cards)
    if (owner) return place(withoutNumbers(label), title + owner.slice(0, 22), few.cards)
    if (kind.includes('qor-table__row')) return place('', withoutNumbers(label), few.rows)
    const labels = new Set(controls.filter((one) => one.kind === kind).map((one) => one.label))
    return place('', withoutNumbers(label), labels.size > mostEntries ? few.rows : 2 * mostEntries)
  }
}

/** What takes other controls away comes after them: inner tabs before outer ones, filters late. */
function rankOf(control: Control): number {
  const { isTab, kind, owner, label } = control
  if (/^(关闭|取消)$/.test(label)) return 12
  if (/^(确定|确认|完成|提交|保存)$/.test(label)) return 11
  if (/filter|search|chooser|menu-btn/.test(kind) || label === '筛选') return 10
  if (isTab) return 9 - Number(owner)
  return isCard(control) ? 1 : 0
}

/** These end the screen or the session, and a recording keeps its screen from being left. */
function isSpared({ label, kind }: Control): boolean {
  return /^(返回|退出登录|注销)$/.test(label) || kind.includes('ah-microphone')
}

function isCard({ kind }: Control): boolean {
  return kind.includes('task-head')
}

function withoutNumbers(text: string): string {
  return text.replace(/[\d.]+/g, '#')
}
