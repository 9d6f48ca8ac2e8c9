import { SharePosterCommonInfo, SharePosterInfo, ShareQrCode, ShareResult } from '~/media/share/shareApi'
import { TouchAction } from '~/navigation/handleTouchAction'
import { bodyText, type Call, CODE, refuse } from '../../call'
import { feature, open } from '../../feature'
import { madeOnce, svg } from '../../files'
import { lampsOf } from '../web/party'
import { pictureAddress } from '../web/pictureAddress'
import { editionOf } from './drawing'
import { inviteCodeOf, inviterOf, joinAddress } from './invites'
import { partyMovie, partyPoster } from './partyPoster'
import { type Design, drawPoster } from './posters'
import { qrCode } from './qrCode'
import { addShare } from './shares'

const posterOf = (call: Call, design: Design) =>
  `share/posters/${editionOf(call).code}/${call.me.id}/${design}.svg`
const qrOf = ({ me, origin }: Call) => qrCode(joinAddress(origin, me))

/** What can be shared, by its kind and id. */
const things: Readonly<Record<string, (call: Call) => Partial<SharePosterCommonInfo>>> = {
  'Activity party': (call) => ({
    posterId: 1,
    posterPic: posterOf(call, 'party'),
    posterTitle: '分享灯会，照亮更多人',
    posterTitleColor: '#FF5B2E',
    shareChannelConfig: ['WeChat', 'FriendCircle', 'Dynamic', 'SaveImage', 'CopyPassword'],
    shareKeyCode: `【${editionOf(call).name}】${call.me.nickname}邀请你点亮小岛的灯。复制这段话，打开${editionOf(call).name}就能看到 #LAMP${inviteCodeOf(call.me)}#`,
    svgInfo: partyPoster('share/party.svga', {
      nickname: call.me.nickname,
      headPic: call.me.headPic,
      lamps: lampsOf(call),
      qr: qrOf(call),
    }),
  }),
  'Page invite': (call) => ({
    posterId: 2,
    posterPic: posterOf(call, 'sea'),
    shareChannelConfig: ['WeChat', 'FriendCircle', 'Photo'],
  }),
}

/** Posters to share, the passwords that lead to what was shared, and the counting of shares. */
export const share = feature({
  endpoints: {
    'user/share/sharePoster': (call) => {
      const module = bodyText(call, 'applyModule')
      const designs: readonly Design[] = module === 'Invite' ? ['meet', 'sea', 'hello'] : ['party']
      const posters = designs.map((design, at) => ({
        applyModule: module,
        paramsStyle: '',
        posterId: at + 1,
        posterPic: posterOf(call, design),
        posterTitle: '',
        qrCode: joinAddress(call.origin, call.me),
        qrCodeBase64: qrOf(call),
        inviteCode: '',
      }))
      return SharePosterInfo.write({ inviteCode: inviteCodeOf(call.me), posterList: posters })
    },

    'user/share/shareSVGPoster': (call) => {
      const thing = things[`${bodyText(call, 'shareKeyType')} ${bodyText(call, 'relateId')}`]
      return thing ? SharePosterCommonInfo.write(SharePosterCommonInfo.make(thing(call))) : null
    },

    'user/share/shareLog': (call) => {
      const [kind, id, way] = ['shareKeyType', 'shareKeyId', 'shareType'].map((name) => bodyText(call, name))
      addShare(call.world, call.me, [kind, id, way].filter(Boolean).join(' '))
      return ShareResult.write(ShareResult.make({ status: 'Success' }))
    },

    'user/share/qr': (call) => ShareQrCode.write({ qrCodeBase64: qrOf(call) }),

    'act/helprp/checkCode': (call) => {
      const [, kind, code = ''] = /#([A-Z]+)(\d+)#/.exec(bodyText(call, 'code')) ?? []
      if (kind !== 'LAMP' || !inviterOf(call.world, code)) throw refuse(CODE.toast, '口令无效')
      return TouchAction.write({ touchType: 'H5', touchValue: `${call.origin}web/party.html?nav=n` })
    },

    'h5/join/info': open((call) => {
      const inviter = inviterOf(call.world, bodyText(call, 'code'))
      if (!inviter) throw refuse(CODE.badRequest, '邀请已经失效')
      return { nickname: inviter.nickname, headPic: pictureAddress(call, inviter.headPic) }
    }),
  },
  files: {
    'cdn/share/posters/': (call) => svg(drawPoster(call)),
    'cdn/share/party.svga': madeOnce('application/octet-stream', partyMovie),
  },
  help: (
    url,
  ) => `Posters: the web pages ${url}web/invite.html and ${url}web/party.html share them; their QR codes lead to
  ${url}web/join.html?code=…, where the code belongs to a user.
  a share password, as the party's page gives it, is known to act/helprp/checkCode`,
})
