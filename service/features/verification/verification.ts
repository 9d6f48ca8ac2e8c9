import { randomUUID } from 'node:crypto'
import { readFileSync } from 'node:fs'
import { VideoAuthRecord } from '~/account/material/materialApi'
import { VerifyStatus } from '~/account/verification/VerifyStatus'
import { CertificationToken } from '~/account/verification/verificationApi'
import { FILM, personFrame } from '../../../art/people/film'
import { group, image } from '../../../art/people/svg'
import { bodyText, type Call, CODE, refuse, uploadedKey } from '../../call'
import { feature, open } from '../../feature'
import { html } from '../../files'
import { filmed } from '../../people/films'
import { drawScene } from '../../people/pictures'
import { takePhoto } from '../../people/takePhoto'
import { fillIn } from '../../webPage'
import { perWorld } from '../../world'
import { rewards } from '../welfare/rewards'
import { handIn, materialOf } from './materials'
import { refuseReviews, reviewHelp } from './reviews'

/** A face check: its user, what it proves, and whether it has been passed. */
interface FaceCheck {
  readonly userId: number
  readonly authType: string
  passed: boolean
}
const faceChecks = perWorld(() => new Map<string, FaceCheck>())

/** The identity card of a minor. A real service asks a registry who is one. */
const REFUSED_ID = '110101201801010011'
/** The identity card of somebody whose face has been checked elsewhere already. */
const KNOWN_ID = '110101199001010015'

/** The size and length of the example film: a square, as long as the films that users may hand in. */
const EXAMPLE = { ...FILM, height: FILM.width, seconds: 6 }
const exampleFrame = (at: number) =>
  image(
    EXAMPLE.width,
    EXAMPLE.height,
    group(personFrame(31, { sex: 'Female', age: 26 }, at), 'translate(0 -54)'),
  )

/** Proof of a user's name and face, and the photo and film that users hand in for their home page. */
export const verification = feature({
  endpoints: {
    'user/acct/info/RealInfo': ({ me }) =>
      VerifyStatus.write({ hasRealPeople: me.realPerson, hasRealName: me.realName }),

    'user/acct/data/getCertificationToken/v2': (call) => {
      const authType = authTypeOf(call)
      const certNum = bodyText(call, 'certNum')
      if (provesName(authType)) {
        if (certNum.length !== 18 || certNum === REFUSED_ID)
          throw refuse(CODE.badRequest, '姓名与身份证号不匹配')
      }
      const faceId = randomUUID()
      const need = certNum !== KNOWN_ID
      faceChecks(call.world).set(faceId, { userId: call.me.id, authType, passed: !need })
      return CertificationToken.write(
        CertificationToken.make({
          faceId,
          orderNo: `F${call.world.now()}`,
          userId: String(call.me.id),
          nonce: randomUUID(),
          sign: randomUUID(),
          appid: 'local-face',
          apiVersion: '1.0.0',
          need,
        }),
      )
    },

    /** Passes a face check. The page of the check asks for this; no user is logged in there. */
    'face/pass': open((call) => {
      const check = faceChecks(call.world).get(bodyText(call, 'faceId'))
      if (!check) throw refuse(CODE.badRequest, '认证已过期，请重新开始')
      check.passed = true
      return null
    }),

    'user/acct/data/saveCertificationRes/v2': (call) => {
      const { me, world } = call
      const authType = authTypeOf(call)
      const isIt = (check: FaceCheck) => check.userId === me.id && check.authType === authType && check.passed
      if (![...faceChecks(world).values()].some(isIt)) throw refuse(CODE.badRequest, '尚未通过人脸核验')
      if (provesName(authType)) me.realName = true
      else me.realPerson = true
      rewards(world).pay(me.id)
      return null
    },

    'user/acct/auth/video': ({ me, world }) => VideoAuthRecord.write(materialOf(world, me.id)),

    'user/acct/auth/apply': (call) => {
      const { me, world } = call
      if (!me.realPerson || !me.realName) throw refuse(CODE.forbidden, '请先完成真人认证和实名认证')
      const [pic, videoCover, videoUrl] = ['pic', 'videoCover', 'videoUrl'].map((name) =>
        uploadedKey(call, name),
      ) as [string, string, string]
      handIn(world, me.id, { pic, videoCover, videoUrl })
      return null
    },
  },
  files: {
    'web/face.html': () => html(fillIn(readFileSync(new URL('face.html', import.meta.url), 'utf8'))),
    'cdn/user/video/example_video.mp4': () => filmed('example', 31, exampleFrame, EXAMPLE),
    'cdn/user/video/example_video_cover.png': () => takePhoto(exampleFrame(0)),
    'cdn/user/video/example_pic.jpg': () => takePhoto(drawScene('example_pic')),
  },
  orders: {
    refuseReviews: ({ refuseReviews: reason }, world) => refuseReviews(world, String(reason)),
  },
  help: (url) => `Name and face
  the phone's face check is a page of this service: passed, failed, cancelled or silent
  code 400, the name doesn't fit: identity number ${REFUSED_ID}; no face check needed: ${KNOWN_ID}
${reviewHelp(url)}`,
})

const authTypes = ['RealName', 'RealNameCheck', 'RealHead', 'RealHeadCheck']
const provesName = (authType: string) => authType.startsWith('RealName')

function authTypeOf(call: Call): string {
  const authType = bodyText(call, 'authType')
  if (!authTypes.includes(authType)) throw refuse(CODE.badRequest, '认证类型不正确')
  return authType
}
