import { isJsonMap, type Json } from '~/core/json'
import { type RecordOf, record, text } from '~/core/record'
import { post } from '~/net/endpoint'

/** What the user has handed in for the home page, and the review's result: "Wait", "Reject" or another word. */
export const VideoAuthRecord = record('VideoAuthRecord', {
  /** `pic`, `videoCover` and `videoUrl` are keys of the storage. */
  pic: text(),
  videoCover: text(),
  videoUrl: text(),
  picStatus: text(),
  picAuditReason: text(),
  videoStatus: text(),
  videoAuditReason: text(),
})
export type VideoAuthRecord = RecordOf<typeof VideoAuthRecord>

const requestVideoAuthInfo = post<Json>('user/acct/auth/video')

export const materialApi = {
  async videoAuthInfo(signal: AbortSignal): Promise<VideoAuthRecord> {
    const data = await requestVideoAuthInfo({}, { signal })
    return VideoAuthRecord.read(isJsonMap(data) ? data : {})
  },

  apply: post('user/acct/auth/apply').takes<{
    applyType: 'VideoChat'
    pic: string
    videoCover: string
    videoUrl: string
  }>(),
}
