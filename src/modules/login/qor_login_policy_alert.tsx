import { host } from '../../host/current_host'
import { ZVConfirm } from '../../kit/alerts/zv_confirm'
import { answerInTime } from '../../kit/life/answer_in_time'
import { QorUser } from '../../model/qor_user'
import { AgreementLink } from './agreement_link'

const flagKey = 'QorPolicyFlag'

/** Asks the user to accept the agreement and the policies before the app is used. */
export class QorLoginPolicyAlert {
  /** Whether it has to be shown: never accepted on this device, or the server asks again. */
  static async showPolicyFlag(): Promise<boolean> {
    const accepted = await answerInTime(host().preferences.get(flagKey))
    return accepted === undefined || QorUser.instance.showPolicy
  }

  /** Completes when the user agrees. Who refuses leaves the app. */
  static async show(): Promise<void> {
    const answer = await ZVConfirm.choose({
      title: 'Lumora网用户协议与隐私政策',
      message: <PolicyMessage />,
      align: 'start',
      messageStyle: { lineHeight: 2 },
      left: '不同意,退出',
      right: '同意',
    })
    if (answer === 'left') host().leaveApp()
    if (answer !== 'right') await new Promise(() => {})
    void answerInTime(host().preferences.set(flagKey, true))
  }
}

function PolicyMessage() {
  return (
    <>
      感谢您的下载和使用。
      <br />
      我们非常重视您的个人信息和隐私保护，为了更好地保障您的权益，在使用产品前请认真阅读
      <AgreementLink type="PRIVACY_POLICY" />、<AgreementLink type="USER_AGREEMENT" />和
      <AgreementLink type="KID_PRIVACY_PROTECTION_POLICY" />
      的全部内容，同意并接受全部条款后即可开始使用我们的产品和服务。
    </>
  )
}
