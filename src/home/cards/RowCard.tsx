import { memo } from 'react'
import { openPersonalHome } from '~/navigation/openPages'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { HomeListType } from '../lists/HomeListNotifier'
import { type HomeUserCard, isCompanion } from '../lists/HomeUserCard'
import { cardSkin } from './cardSkin'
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

/** A person as a row with what there is to know. */
export const RowCard = memo(function RowCard({ card, type }: { card: HomeUserCard; type: HomeListType }) {
  const pictures = stripPictures(card)
  const skin = cardSkin()
  const info = infoLine(card, { withArea: true, separator: skin.separator })
  return (
    <article className={css.row} data-first={card.localIndex === 0}>
      <button
        type="button"
        className={css.open}
        aria-label={`${card.nickname}的主页`}
        onClick={() => void openPersonalHome(card.userId)}
      />
      <span className={css.photo}>
        <NetworkImageView
          url={type === 'recommend' ? scenePicture(card) : portraitPicture(card)}
          width={75}
          height={skin.photoHeight}
          radius={18}
        />
        {card.onlineStatus === 'Online' && (
          <span className={css.online}>
            <i />
            {card.onlineStatusText?.trim() || '在线'}
          </span>
        )}
      </span>
      <div className={css.about}>
        <div className={css.nameLine}>
          <h3 className={css.name} style={{ color: parseNickColor(card.nickColor) }}>
            {displayNickname(card)}
          </h3>
          {card.vip && <Asset {...skin.vip} label="VIP" height={15} />}
          {card.headRealPeople && <Asset {...skin.realPerson} label="真人" height={15} />}
          {isCompanion(card) && <Asset {...skin.ai} label="AI" height={15} />}
        </div>
        {info && <p className={css.info}>{info}</p>}
        {pictures.length > 0 ? (
          <div className={css.strip}>
            {pictures.map((picture, index) => (
              <NetworkImageView key={index} url={picture} width={44} height={44} radius={8} />
            ))}
          </div>
        ) : (
          card.mySign?.trim() && <p className={css.sign}>{card.mySign}</p>
        )}
      </div>
      <span className={css.greet}>
        <GreetingButton key={card.userId} card={card} type={type} />
      </span>
    </article>
  )
})
