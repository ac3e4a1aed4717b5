import type { Endpoint } from '../server/endpoint'
import { analysis } from './analysis_domain'
import { basicdata } from './basicdata_domain'
import { classworkcenter } from './classworkcenter_domain'
import { examcenter } from './examcenter_domain'
import { holidayvideo } from './holidayvideo_domain'
import { homework } from './homework_domain'
import { conversationEndpoints } from './qacenter/conversation_endpoints'
import { explanationEndpoints } from './resources/explanation_endpoints'
import { questionTextEndpoints } from './qacenter/question_text_endpoints'
import { topicListEndpoints } from './qacenter/topic_list_endpoints'
import { recommendEndpoints } from './resources/recommend_endpoints'
import { usercenter } from './usercenter_domain'
import { videocenter } from './videocenter_domain'

/** Every endpoint that the platform answers. A new domain adds its list here. */
export const endpoints: Endpoint[] = [
  ...usercenter,
  ...analysis,
  ...recommendEndpoints,
  ...explanationEndpoints,
  ...basicdata,
  ...classworkcenter,
  ...examcenter,
  ...holidayvideo,
  ...homework,
  ...conversationEndpoints,
  ...topicListEndpoints,
  ...questionTextEndpoints,
  ...videocenter,
]
