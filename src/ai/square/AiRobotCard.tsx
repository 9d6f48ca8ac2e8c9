import { openChat } from '~/chat/public'
import { isFemaleGender, isMaleGender } from '~/core/gender'
import { cardLook } from '~/home/cards/cardLook'
import { openPersonalHome } from '~/profile/public'
import { LottiePillButton } from '~/ui/controls/LottiePillButton'
import { Asset } from '~/ui/pictures/Asset'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { AiHallRobot } from '../models/AiHallRobot'
import css from './AiRobotCard.module.css'
import { formatHotCount } from './formatHotCount'

/** The animation runs on every third card. */
const PLAYS_EACH = 3

/** A companion on the square: the card leads to its home page, the button to the chat. */
export function AiRobotCard({ robot, index }: { robot: AiHallRobot; index: number }) {
  const { robotId, nickName, headPic, sex, chatCount, tags, intro } = robot
  return (
    <article className={css.card}>
      <NetworkImageView url={headPic} width={95} height={115} radius={12} errorView={null} />
      <div className={css.facts}>
        <div className={css.top}>
          <button type="button" className={css.name} onClick={() => void openPersonalHome(robotId)}>
            {nickName}
          </button>
          <AiGenderIcon sex={sex} />
          {chatCount > 0 && (
            <span className={css.hot}>
              <Asset name="assets/images/ai/ic_ai_hot.webp" width={14} height={14} label="热度" />
              {formatHotCount(chatCount)}
            </span>
          )}
        </div>
        {tags.length > 0 && (
          <ul className={css.tags}>
            {tags.map((tag, at) => (
              <li key={`${at} ${tag}`}>{tag}</li>
            ))}
          </ul>
        )}
        <div className={css.bottom}>
          <p className={css.intro}>{intro}</p>
          <LottiePillButton
            {...cardLook().chatFemale}
            label="聊天"
            playing={index % PLAYS_EACH === 0}
            loop
            onTap={() => void openChat(String(robotId), { nickname: nickName })}
          />
        </div>
      </div>
    </article>
  )
}

/** The sign for a companion's sex; null for an unknown one. */
function AiGenderIcon({ sex }: { sex: string }) {
  if (isMaleGender(sex.trim()))
    return <Asset name="assets/images/ai/ic_ai_boy.webp" width={16} height={16} label="男" />
  if (isFemaleGender(sex.trim()))
    return <Asset name="assets/images/ai/ic_ai_girl.webp" width={16} height={16} label="女" />
  return null
}
