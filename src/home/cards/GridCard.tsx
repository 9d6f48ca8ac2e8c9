import { memo } from 'react'
import { openPersonalHome } from '~/profile/public'
import { useHasPictures } from '~/ui/lists/ScrollSpeed'
import { AiMark } from '~/ui/pictures/AiMark'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { type HomeUserCard, isCompanion } from '../lists/HomeUserCard'
import { infoLine, parseNickColor, scenePicture } from './cardTexts'
import css from './GridCard.module.css'

/** A person as a photo with a name under it. */
export const GridCard = memo(function GridCard({ card }: { card: HomeUserCard }) {
  const hasPictures = useHasPictures()
  return (
    <button type="button" className={css.card} onClick={() => void openPersonalHome(card.userId)}>
      <span className={css.photo} data-empty={!hasPictures}>
        {hasPictures && <Photo card={card} />}
      </span>
      <span className={css.name} style={{ color: parseNickColor(card.nickColor) }}>
        {card.nickname}
      </span>
      <span className={css.info}>{infoLine(card)}</span>
    </button>
  )
})

function Photo({ card }: { card: HomeUserCard }) {
  return (
    <>
      <NetworkImageView url={scenePicture(card)} width="100%" height="100%" radius={8} />
      {card.vip && (
        <Asset name="assets/images/common/ic_vip.png" width={27} height={15} className={css.vip} />
      )}
      {isCompanion(card) && (
        <AiMark name="assets/images/common/ic_home_item_ai.png" width={25} className={css.ai} />
      )}
      <span className={css.chips}>
        {card.onlineStatus === 'Online' && (
          <span className={css.chip}>
            <i className={css.dot} />
            在线
          </span>
        )}
        {card.headRealPeople && <span className={css.chip}>真人</span>}
      </span>
    </>
  )
}
