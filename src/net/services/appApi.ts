import { flag, json, type RecordOf, record, text } from '~/core/record'
import { post } from '../endpoint'
import { FindNewsResult } from './FindNewsResult'

/** Which notices the user allows the app to show; the service is told with each online report. */
export const UserOnlineForm = record('UserOnlineForm', {
  pushEnable: flag(),
  outerMessage: flag(),
  innerMessage: flag(),
})
export type UserOnlineForm = RecordOf<typeof UserOnlineForm>

const Online = record('Online', { onlineId: text() })

/** The user doesn't wait for these requests, so failures go to the log only. */
const quiet = { quiet: true }

/** What the app reports and asks for, whichever page is open. */
export const appApi = {
  findNews: post('user/app/findNews', FindNewsResult, quiet).takes<{
    startAdsVersion: number
    fontStyleVersion: number
  }>(),
  online: post('user/app/online', Online, quiet),
  alive: post('user/app/alive', json(), quiet).takes<{ onlineId: string; backGround: 'True' | 'False' }>(),
  /** Reports that the app runs on this device for the first time. */
  start: post('user/app/start', json(), quiet),
  active: post('user/app/active', json(), quiet).takes<{ oaidSource: string }>(),
  conversionStart: post('video/log/events/BDConvertInit', json(), quiet).takes<{ appStart: 'true' }>(),
  reportAppData: post('user/app/data/report', json(), quiet),
}
