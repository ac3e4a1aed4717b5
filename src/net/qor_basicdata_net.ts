import { query } from './qor_sender'
import type { ZVNetSender } from './zv_net_sender'

/** Codes, client versions and the token for viewing a file. */
export class QorBasicdataNet {
  static get_basicdata_common_dictionary_listbytypes(dictTypes: string[]): ZVNetSender {
    return query('GET', 'basicdata/common/dictionary/listbytypes', { dictTypes })
  }

  static get_basicdata_common_appclient_nnauth_latest(clientType: string): ZVNetSender {
    return query('GET', 'basicdata/common/appclient/nnauth/latest', { clientType })
  }

  static get_basicdata_web_file_view_generateToken(url: string): ZVNetSender {
    return query('GET', 'videocenter/web/file/view/generateToken', { url })
  }
}
