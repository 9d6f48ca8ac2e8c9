import { marriageStatusOptions } from '~/core/optionLabels'
import {
  PersonalBasicStatus,
  PersonalHomeTown,
  PersonalInfo,
  PersonalOnline,
  PersonalProfession,
  PersonalSchoolInfo,
  PersonalVoice,
} from '~/profile/home/PersonalInfo'
import type { Call } from '../../call'
import { filmOf, hasFilm } from '../../people/films'
import { ageOf, type Person, userTypeOf } from '../../people/Person'
import { blocks, hasGreeted } from '../../people/pairs'
import { distanceText } from '../../people/positions'
import { presenceOf } from '../../people/presence'
import { SeededRandom } from '../../people/random'
import type { World } from '../../world'
import { mayCallForFree } from '../calls/callPrices'
import { companionStore } from '../companions/CompanionStore'
import { picturesOf, postsOf } from '../posts/allPosts'
import { materialOf } from '../verification/materials'
import { levelOf } from './levels'
import { type LifeQuestion, lifeText, ownProfiles } from './ownProfiles'

const NOTHING_HIDDEN = { hideLevel: false, hideLocation: false }

/** A person's home page as the user sees it. */
export function homePage({ me, world }: Call, person: Person): PersonalInfo {
  const random = new SeededRandom(person.id)
  const isHuman = person.kind === 'human'
  const isSelf = person.id === me.id
  const { hideLevel, hideLocation } = isSelf ? NOTHING_HIDDEN : person.wishes
  const film = ownFilm(world, person) ?? (hasFilm(person) ? filmOf(person) : null)
  const posts = postsOf(world, person.id, me.id)
  const { life, voice } = ownProfiles(world).of(person)
  const answer = (question: LifeQuestion) =>
    life[question]
      ? PersonalBasicStatus.make({
          statusDesc: lifeText(question, life[question]),
          statusCode: life[question],
        })
      : null
  const status = (...answers: string[]) =>
    isHuman && person.hasPast ? PersonalBasicStatus.make({ statusDesc: random.pick(answers) }) : null
  const marriage = [...marriageStatusOptions].find(([, label]) => label === person.marriage)

  return PersonalInfo.make({
    userId: person.id,
    nickname: person.nickname,
    headPic: person.headPic,
    age: isHuman ? ageOf(person, world.now()) : 0,
    sex: person.sex,
    birthday: person.birthday,
    mySign: person.signature,
    userType: userTypeOf(person),
    currentCity: isHuman && !hideLocation ? person.city : '',
    ipLocation: isHuman && !hideLocation ? person.province : '',
    distance: isSelf ? '' : distanceText(world, me, person),
    createName: companionStore(world).find(person.id)?.character.createName ?? '',
    ...(film && { videoUrl: film.video, videoPic: film.cover, videoCover: film.cover }),
    // The portrait comes first: it shows whose page this is.
    picList: [person.headPic, ...person.photos],
    latestPostPic: posts.flatMap(picturesOf).slice(0, 9),
    tagList: person.tags,
    postNum: posts.length,
    userLevel: isHuman && !hideLevel ? levelOf(world, person, 'wealth') : null,
    charmLevel: isHuman && !hideLevel ? levelOf(world, person, 'charm') : null,
    marriageStatus: isHuman ? (marriage?.[0] ?? person.marriage) : '',
    vip: person.vip,
    realName: person.realName,
    headRealPeople: person.realPerson,
    greeted: hasGreeted(world, me, person),
    black: blocks(world).has(me.id, person.id),
    targetBlack: blocks(world).has(person.id, me.id),
    freeTime: !isSelf && mayCallForFree(world, me, person),
    homeTown: isHuman ? PersonalHomeTown.make({ homeTownCity: person.hometown }) : null,
    profession: PersonalProfession.make({
      professionName: person.profession,
      incomeText: isHuman ? person.income : '',
    }),
    schoolInfo: isHuman ? PersonalSchoolInfo.make({ education: person.education }) : null,
    // Others hear a voice sign once it has passed its review.
    voice:
      voice && (isSelf || voice.voiceStatus === 'Pass')
        ? PersonalVoice.make({
            length: voice.length,
            voiceStatus: voice.voiceStatus,
            voiceUrl: voice.voiceUrl,
            likeCount: random.between(0, 99),
          })
        : null,
    liveInfo: answer('live'),
    houseInfo: answer('house'),
    carInfo: answer('car'),
    appointmentInfo: status('愿意见面', '先聊聊看'),
    liveTogetherInfo: status('可以接受', '看感情', '不接受'),
    online: PersonalOnline.make(presenceOf(world, person)),
  })
}

/** The film that a person has handed in, once it has passed its review; null without one. */
function ownFilm(world: World, { id }: Person): { video: string; cover: string } | null {
  const { videoStatus, videoUrl, videoCover } = materialOf(world, id)
  return videoStatus === 'Pass' ? { video: videoUrl, cover: videoCover } : null
}
