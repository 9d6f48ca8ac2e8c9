import { memo } from 'react'
import { openPersonalHome } from '~/profile/public'
import { useHasPictures } from '~/ui/lists/ScrollSpeed'
import { AiMark } from '~/ui/pictures/AiMark'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { HomeListType } from '../lists/HomeListNotifier'
import { type HomeUserCard, isCompanion } from '../lists/HomeUserCard'
import { cardLook } from './cardLook'
import {
  displayNickname,
  infoLine,
  parseNickColor,
  portraitPicture,
  scenePicture,
  stripPictures,
} from './cardTexts'
import { GreetingButton } from './GreetingButton'
import css from './RowCard.module.css'

interface Props {
  card: HomeUserCard
  type: HomeListType
}

/** How many people fill a screen: they are drawn at once when the list opens. */
const FIRST = 8

/** A person as a row: photo, name, facts, pictures and the greeting button. */
export const RowCard = memo(function RowCard({ card, type }: Props) {
  const hasPictures = useHasPictures(card.localIndex >= FIRST)
  const pictures = stripPictures(card)
  const skin = cardLook()
  const info = infoLine(card, { withArea: true, separator: skin.separator })
  return (
    <article className={css.row} data-first={card.localIndex === 0}>
      <button
        type="button"
        className={css.open}
        aria-label={`${card.nickname}的主页`}
        onClick={() => void openPersonalHome(card.userId)}
      />
      <span className={css.photo} data-empty={!hasPictures} style={{ height: skin.photoHeight }}>
        {hasPictures && <Photo card={card} type={type} />}
      </span>
      <div className={css.about}>
        <div className={css.nameLine}>
          <h3 className={css.name} style={{ color: parseNickColor(card.nickColor) }}>
            {displayNickname(card)}
          </h3>
          {hasPictures && <Badges card={card} />}
        </div>
        {info && <p className={css.info}>{info}</p>}
        {pictures.length > 0 ? (
          <div className={css.strip}>
            {hasPictures &&
              pictures.map((picture, index) => (
                <NetworkImageView
                  key={index}
                  url={picture}
                  width={44}
                  height={44}
                  radius={skin.stripRadius}
                  last
                />
              ))}
          </div>
        ) : (
          card.mySign?.trim() && <p className={css.sign}>{card.mySign}</p>
        )}
      </div>
      {hasPictures && (
        <span className={css.greet}>
          <GreetingButton card={card} type={type} />
        </span>
      )}
    </article>
  )
})

function Photo({ card, type }: Props) {
  const { photoHeight, dot } = cardLook()
  return (
    <>
      <NetworkImageView
        url={type === 'recommend' ? scenePicture(card) : portraitPicture(card)}
        width={75}
        height={photoHeight}
        radius={18}
      />
      {card.onlineStatus === 'Online' && (
        <span className={css.online}>
          <i style={dot} />
          {card.onlineStatusText?.trim() || '在线'}
        </span>
      )}
    </>
  )
}

function Badges({ card }: { card: HomeUserCard }) {
  const { vip, realPerson, ai } = cardLook()
  return (
    <>
      {card.vip && <Asset {...vip} label="VIP" height={15} />}
      {card.headRealPeople && <Asset {...realPerson} label="真人" height={15} />}
      {isCompanion(card) && <AiMark {...ai} />}
    </>
  )
}
