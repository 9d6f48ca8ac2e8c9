import { useState } from 'react'
import { openChat } from '~/chat/public'
import { AsyncNotifier } from '~/core/AsyncNotifier'
import { recordIn } from '~/core/record'
import { PosterView } from '~/media/share/poster/PosterView'
import { push } from '~/navigation/navigation'
import { usePageLoad } from '~/navigation/usePageLoad'
import { openPersonalHome } from '~/profile/public'
import { Asset } from '~/ui/pictures/Asset'
import css from './FateResultPage.module.css'
import { MarriageCalculateResult } from './fateApi'
import { loadFateResultPoster, PARTNER } from './fateResultPoster'
import { FateLoaded, FateStartButton, MarriagePageFrame } from './MarriagePageFrame'

const NOBODY = '你太优秀了，暂未找到与你相配的异性\n请稍后再试…'

/** Shows the person who fits the user, and how well the two fit. */
export default function FateResultPage({ result: given }: { result: unknown }) {
  const [result] = useState(() => recordIn(MarriageCalculateResult, given))
  const { friendUser } = result ?? {}
  return (
    <MarriagePageFrame>
      {result && friendUser && friendUser.userId > 0 ? (
        <Match result={result} friend={friendUser} />
      ) : (
        <p className={css.nobody}>{NOBODY}</p>
      )}
    </MarriagePageFrame>
  )
}

interface MatchProps {
  result: MarriageCalculateResult
  friend: NonNullable<MarriageCalculateResult['friendUser']>
}

function Match({ result, friend }: MatchProps) {
  const [poster, holder] = usePageLoad(
    (page) => new AsyncNotifier((signal) => loadFateResultPoster(result, signal), page),
    null,
  )
  const words = [...result.taEvaluateList, ...result.commonList].map(({ resultDesc }) => resultDesc)
  const { x, y, radius } = PARTNER
  const place = { left: x - radius, top: y - radius, width: 2 * radius, height: 2 * radius }
  return (
    <FateLoaded state={poster} holder={holder}>
      {(card) => (
        <div className={css.column}>
          <div className={css.card} style={{ width: card.width, height: card.height }}>
            <PosterView
              poster={card}
              label={`你和${friend.nickname}的缘分指数${result.marriageIndex}：${words.join('、')}`}
              className={css.poster}
            />
            <button
              type="button"
              className={css.portrait}
              style={place}
              aria-label={`${friend.nickname}的主页`}
              onClick={() => void openPersonalHome(friend.userId)}
            />
          </div>
          {result.loveText && (
            <p className={css.bubble}>
              <Asset name="assets/images/marriage/bg_fate_bubble.png" />
              <span>{result.loveText}</span>
            </p>
          )}
          <FateStartButton onTap={() => void openChat(String(friend.userId), { nickname: friend.nickname })}>
            聊一聊
          </FateStartButton>
          <button type="button" className={css.share} onClick={() => void push('/fate-share')}>
            <Asset name="assets/images/marriage/icon_fate_share.png" width={16} height={16} />
            分享给大家看看
          </button>
        </div>
      )}
    </FateLoaded>
  )
}
