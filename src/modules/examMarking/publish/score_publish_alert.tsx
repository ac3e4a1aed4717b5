import { observer } from 'mobx-react-lite'
import { ZVChoiceAlert } from '../../../kit/alerts/zv_choice_alert'
import { ZVDialog } from '../../../kit/alerts/zv_dialog'
import { useBackHandler } from '../../../kit/navigation/zv_navigator_view'

export interface AudienceQuestion {
  title: string
  subTitle?: string | undefined
  redHintText?: string | undefined
  /** For the students alone, then for their parents too. */
  options: readonly [string, string]
  isEnabled: (withParent: boolean) => boolean
}

/** Asks who is to see the scores, or no longer. */
export class ScorePublishAlert {
  /** Whether the parents are meant too. Undefined: nothing was chosen. */
  static async show(question: AudienceQuestion): Promise<boolean | undefined> {
    let withParent: boolean | undefined
    const build = () => <Audiences {...question} onChosen={(chosen) => (withParent ??= chosen)} />
    await ZVDialog.show(build, { barrierDismissible: true }).result
    return withParent
  }
}

const Audiences = observer(function Audiences(
  props: AudienceQuestion & { onChosen: (withParent: boolean) => void },
) {
  const { title, subTitle, redHintText, options, isEnabled, onChosen } = props
  useBackHandler(() => {})
  const choices = options.map((text, at) => ({
    text,
    callBack: isEnabled(at > 0) ? () => onChosen(at > 0) : undefined,
  }))
  return <ZVChoiceAlert title={title} subTitle={subTitle} hint={redHintText} choices={choices} />
})
