import { randomUUID } from 'node:crypto'
import { currentEdition } from '~/core/editions'
import { CheckVersionResult } from '~/net/services/CheckVersionResult'
import { FindNewsResult } from '~/net/services/FindNewsResult'
import { bodyText, CODE, refuse } from '../../call'
import { feature, open } from '../../feature'
import { type FileMaker, svg } from '../../files'
import { drawScene } from '../../people/pictures'
import { takePhoto } from '../../people/takePhoto'
import { perWorld } from '../../world'
import { drawMessageGuide } from './messageGuide'

/** Draws example pictures that the configuration names, as WebP: a browser goes by their type, not by their name. */
const scene: FileMaker = ({ name }) =>
  /^[\w/.-]+\.(?:png|webp|jpe?g)$/.test(name) ? takePhoto(drawScene(name)) : null

/** The newer version of the app that a tester has ordered; null when there is none. */
const latestVersion = perWorld((): { value: CheckVersionResult | null } => ({ value: null }))

const onlineIds = perWorld(() => new Map<number, string>())

/** Start-up configuration, lines, the online mark, reports and upload credentials. */
export const app = feature({
  endpoints: {
    'user/app/findNews': open(({ origin, world }) =>
      FindNewsResult.write(
        FindNewsResult.make({
          version: latestVersion(world).value,
          refreshStartAds: false,
          customerUrl: `${origin}web/service.html`,
          timestamp: world.now(),
          largeModelRecordName: `${currentEdition().name}陪伴大模型`,
          largeModelRecordNum: 'LOCAL-0001',
        }),
      ),
    ),

    'user/app/findDomainName': open(({ origin }) => ({
      apiList: [`${origin}api/`, `${origin}line2/api/`],
      cdnList: [`${origin}cdn/`],
    })),

    'user/app/online': ({ me, world }) => {
      const onlineId = randomUUID()
      onlineIds(world).set(me.id, onlineId)
      me.online = true
      me.lastSeen = world.now()
      return { onlineId }
    },

    'user/app/alive': (call) => {
      if (onlineIds(call.world).get(call.me.id) !== bodyText(call, 'onlineId')) {
        throw refuse(CODE.badRequest, '在线状态已失效')
      }
      call.me.lastSeen = call.world.now()
      return null
    },

    'user/app/start': open(() => null),
    'user/app/active': open(() => null),
    'user/app/data/report': open(() => null),
    'video/log/events/BDConvertInit': open(() => null),

    'user/app/ossSign': ({ me, world }) => ({ policy: JSON.stringify(world.objects.signForm(me.id)) }),

    'user/app/ossSignUrl': (call) => {
      const { path, contentType } = call.world.objects.signPut(call.me.id, bodyText(call, 'fileName'))
      return { url: call.origin + path, contentType }
    },
  },
  orders: {
    version: ({ version, updateType = 'Recommend', ...rest }, world) => {
      const newVersion = String(version ?? '')
      const offer = { updateContent: '聊天更顺畅，修复了一些小问题。', ...rest, updateType, newVersion }
      latestVersion(world).value = newVersion ? CheckVersionResult.read(offer) : null
    },
  },
  help: (url) => `A new version of the app, offered at its next start
  curl -d '{"version":"2.0.0","updateType":"Force"}' ${url}control
      "Recommend" lets the user go on; installUrl, md5Code and updateContent can be given; "" takes it back`,
  files: {
    'cdn/config/': scene,
    'cdn/user/': scene,
    'cdn/guide/': ({ name }) => svg(drawMessageGuide(name.replace(/\.svg$/, ''))),
  },
})
