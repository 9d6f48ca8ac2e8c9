import type { CSSProperties } from 'react'
import { parseHexColor } from '~/ui/helpers/colors'
import { Effect } from '~/ui/motion/Effect'
import { LottieView } from '~/ui/motion/LottieView'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { GiftPicture } from '../GiftPicture'
import { tierOf } from './bannerTiers'
import css from './ComboSendBar.module.css'
import type { GiftBanner } from './GiftLanes'

/** Says who has sent which gift, and how often in a row. */
export function ComboSendBar({ banner: { gift, count, phase } }: { banner: GiftBanner }) {
  const { background, colors, burst } = tierOf(gift.level)
  const [fill, edge] = colors
  return (
    <div
      className={css.banner}
      data-phase={phase}
      style={{ '--fill': fill, '--edge': edge } as CSSProperties}
    >
      <div className={css.bar}>
        <Asset name={background} width="100%" height="100%" className={css.ground} />
        <span className={css.sender}>
          <AvatarView url={gift.headPic} size={40} frame={gift.headFrame} />
        </span>
        <span className={css.words}>
          <b className={css.name} style={{ color: parseHexColor(gift.nickColor) ?? undefined }}>
            {gift.nickname}
          </b>
          <span className={css.gift}>送出 {gift.giftName}</span>
        </span>
        <GiftPicture url={gift.giftPic} width={72} height={56} className={css.picture} />
      </div>
      <div className={css.combo}>
        连送<b>X</b>
        {phase !== 'entering' && (
          <span className={css.counter}>
            {burst && (
              <span className={css.burst} style={{ left: burst.left, top: burst.top }}>
                <LottieView
                  key={count}
                  name={burst.name}
                  width={burst.size}
                  height={burst.size}
                  loop={false}
                />
              </span>
            )}
            <Effect key={`count ${count}`} kind="popIn" className={css.count}>
              {count}
            </Effect>
          </span>
        )}
      </div>
    </div>
  )
}
