import type { HomeListState, HomeUserCard } from '~/home/lists/HomeUserCard'
import { AdItem } from '~/im/models/ChatHomeInfo'
import type { Call } from '../../call'
import { filmOf, hasFilm } from '../../people/films'
import type { Person } from '../../people/Person'
import { cityText } from '../../people/positions'
import type { World } from '../../world'
import { mayCallForFree } from '../calls/callPrices'
import { type MineTile, mineTileAddress, mineTiles } from '../profile/minePicture'
import { homeCard } from './homeCard'

const ADVERT = [355, 120] as const

/** The card of somebody who can be met by video, with their film. */
export function filmCard(world: World, person: Person, me: Person): HomeUserCard {
  const film = hasFilm(person) ? filmOf(person) : null
  return {
    ...homeCard(world, person, me),
    area: cityText(me, person) || null,
    // This colour is read on a dark picture.
    nickColor: person.vip ? '#FFC76B' : null,
    freeTime: mayCallForFree(world, me, person),
    ...(film && { videoUrl: film.video, videoPic: film.cover, videoCover: film.cover }),
  }
}

/** The adverts and entries around the cards with films. */
export function aroundFilms({ me, origin }: Call): Partial<HomeListState> {
  const advert = (name: MineTile) =>
    AdItem.write(
      AdItem.make({
        adCode: name,
        adTitle: mineTiles[name].title,
        resType: 'Pic',
        resUrl: origin + mineTileAddress(name, ADVERT),
        touchType: mineTiles[name].touchType,
      }),
    )
  return {
    adList: [advert('fate'), advert('film')],
    onRecommend: true,
    headRealPeople: me.realPerson,
    realName: me.realName,
  }
}
