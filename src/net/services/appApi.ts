import { flag, type RecordOf, record, text } from '~/core/record'
import { post } from '../endpoint'
import { FindNewsResult } from './FindNewsResult'

/** Which notices the user lets the app show, told with each online report. */
export const UserOnlineForm = record('UserOnlineForm', {
  pushEnable: flag(),
  outerMessage: flag(),
  innerMessage: flag(),
})
export type UserOnlineForm = RecordOf<typeof UserOnlineForm>

const Online = record('Online', { onlineId: text() })

/** What the app reports and asks for as a whole, whichever page is open. */
export const appApi = {
  findNews: post('user/app/findNews', FindNewsResult).takes<{
    startAdsVersion: number
    fontStyleVersion: number
  }>(),
  online: post('user/app/online', Online),
  alive: post('user/app/alive').takes<{ onlineId: string; backGround: 'True' | 'False' }>(),
  /** The app runs for the first time on this device. */
  start: post('user/app/start'),
  active: post('user/app/active').takes<{ oaidSource: string }>(),
  conversionStart: post('video/log/events/BDConvertInit').takes<{ appStart: 'true' }>(),
  reportAppData: post('user/app/data/report'),
}
