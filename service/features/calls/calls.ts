import { CallRecordListInfo, SingleCallRecord } from '~/call/records/SingleCallRecord'
import { parseInt } from '~/core/json'
import { pageOf } from '../../call'
import { feature } from '../../feature'
import { relations } from '../../people/relations'
import { callLogs } from './callLogs'

/** Past calls. */
export const calls = feature({
  endpoints: {
    'social/friend/netcall/list': (call) => {
      const { world, me } = call
      const logs = callLogs(world)
      logs.missed.delete(me.id)
      const { items, offset, hasMore } = pageOf(call, logs.of(me.id))
      const list = items.map((log) => {
        const friend = world.person(log.friendId)
        return SingleCallRecord.make({
          callLogType: log.result,
          callType: log.video ? 'Video' : 'Voice',
          createTime: log.time,
          duration: log.duration,
          friendHeadPic: friend?.headPic ?? '',
          friendId: log.friendId,
          friendName: friend?.nickname ?? '已注销',
          hasCaller: log.outgoing,
          intimateLevel: relations(world).between(me.id, log.friendId).level,
        })
      })
      return CallRecordListInfo.write(CallRecordListInfo.make({ list, hasMore, offset }))
    },

    'social/friend/netcall/delete': ({ world, me, body }) => {
      callLogs(world).forget(me.id, parseInt(body.friendId))
      return null
    },
  },
})
