/*
 * Opens pages of the platform in the app's web view, one of them in landscape, with addresses made
 * for the current origin and the user's token.
 */
import { webPageAddress } from '../web/origins'
import type { HostButton } from './host_button'

export const webButtons: HostButton[] = [
  {
    label: '平台网页',
    route: '/CommonWebView',
    arguments: ({ origin, token }) => ({
      title: '平台网页',
      url: webPageAddress(origin, 'type=trial&examinationId=1024', token),
    }),
  },
  {
    label: '横屏网页',
    route: '/CommonWebView',
    arguments: ({ origin, token }) => ({
      url: webPageAddress(origin, 'type=trial', token),
      orientation: 'landscape',
    }),
  },
]
