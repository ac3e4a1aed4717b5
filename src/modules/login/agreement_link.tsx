import type { MouseEvent } from 'react'
import { QorRouter } from '../../kit/navigation/qor_router'
import { QorEnvironment } from '../../global/qor_environment'
import './agreement_link.css'

export const agreementTitles = {
  USER_AGREEMENT: '用户协议',
  PRIVACY_POLICY: '隐私政策',
  KID_PRIVACY_PROTECTION_POLICY: '儿童隐私保护政策',
} as const

export type AgreementType = keyof typeof agreementTitles

export function openAgreement(type: AgreementType): void {
  void QorRouter.jumpToPageWithNavigator('/QorCommonWeb', {
    arguments: { title: agreementTitles[type], url: addressOf(type) },
  })
}

/** The title of a document within a text; a tap opens it. */
export function AgreementLink({ type }: { type: AgreementType }) {
  const open = (event: MouseEvent) => {
    event.preventDefault()
    openAgreement(type)
  }
  return (
    <a href={addressOf(type)} onClick={open} className="agreement-link">
      <span>《{agreementTitles[type]}》</span>
    </a>
  )
}

function addressOf(type: AgreementType): string {
  return `${QorEnvironment.instance.mainUrl}basicdata/common/appclient/doc?docType=${type}`
}
