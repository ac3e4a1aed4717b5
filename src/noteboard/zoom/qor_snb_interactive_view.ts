import { BoardHands, type BoardStrokes, type HandRules } from '../../board/board_hands'
import type { QorInteractiveViewer } from '../../board/qor_interactive_viewer'

/** Which pointers draw: only a stylus, a finger too, or none. The others pan and zoom. */
export type QorSNBGesterType = 'stylus' | 'touch' | 'panOnly'

export interface ZoomSettings {
  readonly gesterType: QorSNBGesterType
  /** Without it a pinch is only reported. */
  readonly scaleEnable: boolean
}

type ZoomHandlers = BoardStrokes & Pick<HandRules, 'onZoomUpdate' | 'onZoomEnd'>

/** The hands on a note board, on which two fingers always pan and zoom. */
export class QorSNBInteractiveView extends BoardHands {
  constructor(viewer: QorInteractiveViewer, settings: ZoomSettings, handlers: ZoomHandlers) {
    const rules: HandRules = {
      draws: (kind) => {
        const { gesterType } = settings
        return kind === 'pen'
          ? gesterType !== 'panOnly'
          : kind === 'touch' && gesterType === 'touch'
      },
      moves: () => true,
      pinchDistance: 180,
      mayZoom: () => settings.scaleEnable,
      onZoomUpdate: () => handlers.onZoomUpdate?.(),
      onZoomEnd: () => handlers.onZoomEnd?.(),
    }
    super(viewer, rules, handlers)
  }
}
