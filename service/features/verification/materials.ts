import { VideoAuthRecord } from '~/account/material/materialApi'
import { perWorld, type World } from '../../world'
import { reviewLater } from './reviews'

/** The photo and film that each user has handed in for the home page. */
export const materials = perWorld(() => new Map<number, VideoAuthRecord>())

export const materialOf = (world: World, userId: number): VideoAuthRecord =>
  materials(world).get(userId) ?? VideoAuthRecord.missing

export function handIn(
  world: World,
  userId: number,
  keys: Pick<VideoAuthRecord, 'pic' | 'videoCover' | 'videoUrl'>,
) {
  const before = materialOf(world, userId)
  const handedIn = VideoAuthRecord.make({
    ...keys,
    picStatus: keys.pic === before.pic ? before.picStatus : 'Wait',
    videoStatus: keys.videoUrl === before.videoUrl ? before.videoStatus : 'Wait',
  })
  materials(world).set(userId, handedIn)
  reviewLater(world, ({ status, reason }) => {
    // Something newer has been handed in, which has a review of its own.
    if (materials(world).get(userId) !== handedIn) return
    materials(world).set(userId, {
      ...handedIn,
      ...(handedIn.picStatus === 'Wait' && { picStatus: status, picAuditReason: reason }),
      ...(handedIn.videoStatus === 'Wait' && { videoStatus: status, videoAuditReason: reason }),
    })
  })
}
