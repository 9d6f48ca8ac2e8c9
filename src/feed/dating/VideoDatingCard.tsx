import { startCallWithPriceSheet } from '~/call/public'
import { parseNickColor, scenePicture, videoCardInfo } from '~/home/cards/cardTexts'
import { type HomeUserCard, isCompanion } from '~/home/lists/HomeUserCard'
import { VideoView } from '~/media/video/VideoView'
import { openPersonalHome } from '~/profile/public'
import { shortText } from '~/ui/helpers/text'
import { useHasPictures } from '~/ui/lists/ScrollSpeed'
import { AiMark } from '~/ui/pictures/AiMark'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import { useGuarded } from '~/ui/useGuarded'
import css from './VideoDatingCard.module.css'

interface Props {
  card: HomeUserCard
  /** Whether the card's film plays. */
  isPlaying: boolean
  /** Draws the card together with the list. Otherwise it waits until it passes slowly, and for a frame of its own. */
  atOnce: boolean
}

/** A person to meet by video: their film, who they are, and the button that calls them. */
export const VideoDatingCard = ({ atOnce, ...props }: Props) => (
  <article className={css.card}>{useHasPictures(!atOnce) && <Content {...props} />}</article>
)

function Content({ card, isPlaying }: Omit<Props, 'atOnce'>) {
  const { userId, nickname, headPic, videoUrl } = card
  const [call, busy] = useGuarded(() =>
    startCallWithPriceSheet({ userId, nickname, headPic, source: 'RECOMMEND', media: 'Video' }),
  )
  const scene = scenePicture(card)
  const online = card.onlineStatusText?.trim() || (card.onlineStatus === 'Online' && '在线')
  return (
    <>
      {videoUrl?.trim() ? (
        <VideoView
          slotKey={`video_dating_${userId}`}
          url={videoUrl}
          coverUrl={scene}
          active={isPlaying}
          fit="cover"
        />
      ) : (
        <NetworkImageView url={scene} height="100%" />
      )}
      <button
        type="button"
        className={css.open}
        aria-label={`${nickname}的主页`}
        onClick={() => void openPersonalHome(userId)}
      />
      <span className={css.badges}>
        {card.freeTime && <Asset name="assets/images/common/icon_free_03.png" label="免费" height={20} />}
        {online && (
          <span className={css.online} data-online={card.onlineStatus === 'Online'}>
            {online}
          </span>
        )}
      </span>
      <div className={css.about}>
        <h3 className={css.name} style={{ color: parseNickColor(card.nickColor) }}>
          {shortText(nickname, 6)}
          {card.vip && <Asset name="assets/images/common/ic_vip.png" label="VIP" width={27} height={15} />}
          {isCompanion(card) && <AiMark name="assets/images/common/ic_home_item_ai.png" width={25} />}
        </h3>
        <p className={css.info}>{videoCardInfo(card)}</p>
      </div>
      <button
        type="button"
        className={css.call}
        aria-label={`和${nickname}视频通话`}
        aria-busy={busy}
        onClick={() => void call()}
      >
        <Asset name="assets/images/common/icon_eld_recommend_play.png" width={40} height={40} />
      </button>
    </>
  )
}
