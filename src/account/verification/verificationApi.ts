import { flag, type RecordOf, record, secret, text } from '~/core/record'
import { post } from '~/net/endpoint'
import type { VerificationMode } from '../public'
import { VerifyStatus } from './VerifyStatus'

export const authTypes = {
  realName: 'RealName',
  realHead: 'RealHead',
  realNameCheck: 'RealNameCheck',
  realHeadCheck: 'RealHeadCheck',
} as const satisfies Record<VerificationMode, string>

export interface CertificationRequest {
  readonly authType: (typeof authTypes)[VerificationMode]
  readonly realName?: string
  /** The number of the identity card. */
  readonly certNum?: string
}

/** What the phone's face check needs to begin. */
export const CertificationToken = record('CertificationToken', {
  faceId: text(),
  orderNo: text(),
  userId: text(),
  nonce: text(),
  sign: secret(text()),
  appid: text(),
  apiVersion: text(),
  /** Whether a face check is needed at all. */
  need: flag(),
})
export type CertificationToken = RecordOf<typeof CertificationToken>

export const verificationApi = {
  requestRealInfo: post('user/acct/info/RealInfo', VerifyStatus, { quiet: true }),
  getCertificationToken: post(
    'user/acct/data/getCertificationToken/v2',
    CertificationToken,
  ).takes<CertificationRequest>(),
  saveCertificationResult: post('user/acct/data/saveCertificationRes/v2').takes<CertificationRequest>(),
}
