import { flag, type RecordOf, record } from '~/core/record'

/** Which of the two verifications the logged-in user has passed. */
export const VerifyStatus = record('VerifyStatus', { hasRealPeople: flag(), hasRealName: flag() })
export type VerifyStatus = RecordOf<typeof VerifyStatus>
