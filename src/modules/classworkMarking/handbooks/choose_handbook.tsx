/*
 * Asks in a dialog which handbook to download and resolves with the choice. The create mode
 * selects one of two views, one for a single edition and one for a set of parts. Each view keeps
 * its own selection until it is confirmed; then the choice is put aside, the dialog closes, and
 * the waiting function returns it.
 */
import { type ReactNode, useState } from 'react'
import { ZVAlertBox, ZVAlertClose } from '../../../kit/alerts/zv_alert_box'
import { ZVDialog } from '../../../kit/alerts/zv_dialog'
import { ZVBarBtn } from '../../../kit/buttons/zv_bar_btn'
import { ZVInkWell } from '../../../kit/buttons/zv_ink_well'
import { OwnPicture } from '../../../kit/frame/own_picture'
import {
  type HandbookChoice,
  type HandbookEdition,
  recommendGeneralDownloadOptions,
  recommendPersonalizedDownloadOptions,
} from './handbook_options'
import './choose_handbook.css'

/** Asks what to download. Undefined: nothing. */
export async function chooseHandbook(
  createMode: string,
  signal: AbortSignal | undefined,
): Promise<HandbookChoice | undefined> {
  const View =
    createMode === 'RECOMMEND_GENERAL'
      ? RecommendGeneralSectionView
      : RecommendPersonalizedSectionView
  // Filled only by confirm, so a dialog that is closed in any other way yields undefined.
  let choice: HandbookChoice | undefined
  const confirm = (chosen: HandbookChoice) => {
    // The first choice stays: a second tap while the dialog is closing can't replace it. dialog is
    // declared further down, which works because a tap can only come after show has returned.
    choice ??= chosen
    dialog.close()
  }
  const dialog = ZVDialog.show(() => <View onConfirm={confirm} />, { barrierDismissible: true })
  // Ties the dialog to the caller's signal, so that the wait below doesn't outlast the screen that
  // asked.
  dialog.closeWith(signal)
  await dialog.result
  return choice
}

interface ViewProps {
  onConfirm: (choice: HandbookChoice) => void
}

function RecommendGeneralSectionView({ onConfirm }: ViewProps) {
  // One edition is chosen from the start, so confirming always has a value to hand over.
  const [chosen, setChosen] = useState<HandbookEdition>('student')
  return (
    <Frame onConfirm={() => onConfirm({ userType: chosen })}>
      {recommendGeneralDownloadOptions.map(({ label, userType }) => (
        <ZVInkWell
          key={userType}
          className="choose-handbook__edition"
          pressed={userType === chosen}
          clickGap={0}
          callBack={() => setChosen(userType)}
        >
          {label}
        </ZVInkWell>
      ))}
    </Frame>
  )
}

function RecommendPersonalizedSectionView({ onConfirm }: ViewProps) {
  const [added, setAdded] = useState<Record<string, boolean>>({})
  // Derived from the options and not from the order of taps, so the parts keep their fixed order
  // and the mandatory ones are always in. With A mandatory, tapping C and then B gives A, B, C.
  const personalParts = recommendPersonalizedDownloadOptions
    .filter(({ partKey, mandatory }) => mandatory || added[partKey])
    .map(({ partKey }) => partKey)
  return (
    <Frame onConfirm={() => onConfirm({ personalParts })}>
      {recommendPersonalizedDownloadOptions.map(({ label, partKey, mandatory }) => {
        const isChosen = personalParts.includes(partKey)
        const mark = `images/ic_download_checkbox_${mandatory ? 'mandatory' : 'selected'}.svg`
        // A mandatory part gets no callback and so can't be switched off. For the others the tap
        // stores the opposite of what is shown now.
        return (
          <ZVInkWell
            key={partKey}
            className="choose-handbook__part"
            pressed={isChosen}
            clickGap={0}
            callBack={mandatory ? undefined : () => setAdded({ ...added, [partKey]: !isChosen })}
          >
            {label}
            {isChosen && <OwnPicture src={mark} alt="" width={20} height={20} />}
          </ZVInkWell>
        )
      })}
    </Frame>
  )
}

/**
 * The frame that both views share. Its onConfirm takes no argument, because each view closes over
 * its own selection.
 */
function Frame({ onConfirm, children }: { onConfirm: () => void; children: ReactNode }) {
  return (
    <ZVAlertBox title="下载" titleStyle={{ fontSize: 15 }} className="choose-handbook">
      <ZVAlertClose />
      <div className="choose-handbook__options">{children}</div>
      <div className="choose-handbook__confirm">
        <ZVBarBtn title="确定下载" bgColor="var(--main-color)" callBack={onConfirm} />
      </div>
    </ZVAlertBox>
  )
}
