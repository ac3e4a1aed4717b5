// oxlint-disable unicorn/consistent-function-scoping -- what runs in the page must hold all that it needs
import type { WatchedWindow } from './watcher'

/** Something to tap. */
export interface Control {
  label: string
  /** What rows of one list have in common. */
  kind: string
  /** The card that it belongs to, or the tab bar. */
  owner: string
  isTab: boolean
  isChosen: boolean
  /** The tabs under which it stands. */
  tabs: string
}

/** The top layer. */
export interface Sight {
  /** The numbers of the live layers, lowest first. */
  stack: number[]
  route: string
  /** Of a page; an alert or a sheet has its class too. */
  title: string
  isPage: boolean
  controls: Control[]
  empty: string[]
}

export interface Fingers {
  look: () => Sight
  /** Of the last look. Answers with what lies over the control, if anything does. */
  tap: (at: number) => string | undefined
  /** Whether anything has changed or been asked for since the last tap. */
  hasEffect: boolean
}

export type WalkedWindow = WatchedWindow & { fingers: Fingers }
declare const window: WalkedWindow

/** Runs in every window before its own scripts, so it can use nothing from outside itself. */
export function lendFingers(): void {
  if (!location.pathname.endsWith('/app.html')) return
  const tappable =
    'button, a[href], input, textarea, [role^=menuitem], [role=checkbox], :is([role=row], article)[tabindex]'
  const layers = new WeakMap<Element, number>()
  let layerCount = 0
  let shown: HTMLElement[] = []

  // a second passes with every tap, and layers arrive at once
  let skipped = 0
  const now = performance.now.bind(performance)
  performance.now = () => now() + skipped
  const stamp = Object.getOwnPropertyDescriptor(Event.prototype, 'timeStamp')
  Object.defineProperty(Event.prototype, 'timeStamp', {
    get(this: Event) {
      return Number(stamp?.get?.call(this)) + skipped
    },
  })
  const wait = window.setTimeout.bind(window)
  const hurry = (step: () => void, time = 0) => wait(step, time <= 300 ? time / 20 : time)
  Object.assign(window, { setTimeout: hurry })
  const still = new CSSStyleSheet()
  still.replaceSync('* { animation-duration: 0s !important; transition-duration: 0s !important }')
  document.adoptedStyleSheets.push(still)

  const textOf = (one?: Element | null) =>
    (one?.ariaLabel ?? one?.textContent ?? '').replace(/\s+/g, ' ').trim().slice(0, 40)
  const classOf = (one: Element | null) => one?.getAttribute('class')?.replace(/\S+--\S+/g, '')
  const visible = (root: Element, selector: string) =>
    [...root.querySelectorAll<HTMLElement>(selector)].filter((one) =>
      one.checkVisibility({ visibilityProperty: true }),
    )

  function describe(one: HTMLElement, bars: Element[]): Control {
    const bar = bars.findIndex((list) => list.contains(one))
    return {
      label: one.getAttribute('placeholder') || textOf(one) || textOf(one.closest('label')),
      kind: `${classOf(one.parentElement)} ${classOf(one)}`.replace(/\s+/g, ' '),
      owner:
        bar >= 0
          ? String(bar)
          : one.matches('.task-head')
            ? ''
            : textOf(one.closest('.task-tab__card, .class-card, .holiday-task-group')),
      isTab: bar >= 0,
      isChosen: one.matches('[aria-selected=true], [aria-pressed=true], [aria-checked=true]'),
      tabs: (bar >= 0 ? bars.slice(0, bar) : bars)
        .map((list) => textOf(list.querySelector('[aria-selected=true]')).replace(/[\d+() ]/g, ''))
        .join('/'),
    }
  }

  function look(): Sight {
    const live = [...document.querySelectorAll<HTMLElement>('.zv-layer--open, .zv-layer--opening')]
    for (const one of live) if (!layers.has(one)) layers.set(one, ++layerCount)
    const top = live.at(-1) ?? document.body
    const isPage = top.matches('.zv-layer--page')
    const view = top.querySelector('.zv-dialog > :last-child, .zv-sheet__panel > *')
    const heading = textOf(top.querySelector('h1, h2'))
    const bars = visible(top, '[role=tablist]')
    if (bars.at(-1)?.matches('.qor-tab-bar--foot')) bars.unshift(...bars.splice(-1))
    shown = visible(top, `:is(${tappable}):not(:disabled, .qor-tab-bar--foot *)`)
    return {
      stack: live.map((one) => layers.get(one) ?? 0),
      route: live.findLast((one) => one.dataset['route'])?.dataset['route'] ?? '',
      title: top.dataset['route']
        ? heading
        : `${classOf(view ?? top.firstElementChild)}: ${heading || (view?.matches('.zv-alert') ? textOf(view).slice(0, 16) : '')}`,
      isPage,
      controls: shown.map((one) => describe(one, bars)),
      empty: visible(top, '.empty-view, .qor-empty-alert__text').map(textOf),
    }
  }

  function tap(at: number): string | undefined {
    const one = shown[at]
    if (!one?.isConnected) return undefined
    skipped += 1000
    // the browser's back key needs a touch now and then
    window.dispatchEvent(new PointerEvent('pointerup'))
    window.fingers.hasEffect = one.matches('input, textarea')
    one.scrollIntoView({ block: 'nearest', inline: 'nearest' })
    const { x, y, width, height } = one.getBoundingClientRect()
    const met = document.elementFromPoint(x + width / 2, y + height / 2)
    if (one.matches('textarea, input:not([type=checkbox], [type=radio], [type=range])')) {
      one.focus()
      document.execCommand('selectAll')
      document.execCommand('insertText', false, '1')
      if (one.matches('[role=search] *')) one.closest('form')?.requestSubmit()
    } else one.click()
    return met && !one.contains(met) && !met.contains(one) ? classOf(met) : undefined
  }

  window.fingers = { look, tap, hasEffect: false }
  const changes = { childList: true, attributes: true, characterData: true, subtree: true }
  new MutationObserver(() => {
    window.fingers.hasEffect = true
  }).observe(document, changes)
}
