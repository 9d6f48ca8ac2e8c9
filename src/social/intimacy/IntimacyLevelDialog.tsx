import { useState } from 'react'
import { openWebView } from '~/media/public'
import { Barrier } from '~/ui/dialogs/Barrier'
import { openForResult } from '~/ui/openForResult'
import { Asset } from '~/ui/pictures/Asset'
import css from './IntimacyLevelDialog.module.css'
import { mayEnterSpace } from './mayEnterSpace'
import type { PrivateIntimateInfo } from './PrivateIntimateInfo'
import { PrivilegeLadder } from './PrivilegeLadder'

const picture = (name: string) => `assets/images/intimate/${name}.png`

/** Shows how close the user and a friend are, and what each level gives them. `openSpace` opens their space. */
export async function openIntimacyLevelDialog(
  info: PrivateIntimateInfo,
  openSpace: () => void,
): Promise<void> {
  await openForResult<void>((close) => {
    const enterSpace = () => {
      if (!mayEnterSpace(info.cpInfo)) return
      close()
      openSpace()
    }
    const view = () => (
      <Barrier className={css.barrier} onTap={close}>
        <IntimacyLevelDialog info={info} enterSpace={enterSpace} />
      </Barrier>
    )
    return { render: view, onBack: close }
  })
}

interface Props {
  info: PrivateIntimateInfo
  enterSpace: () => void
}

function IntimacyLevelDialog({ info: { cpInfo, intimate, privilegeList }, enterSpace }: Props) {
  const [isExpanded, setExpanded] = useState(false)
  const { intimateNum, nextIntimateNum, ruleUrl } = intimate
  const isHighest = intimate.intimateLevel >= intimate.nextIntimateLevel
  const part = isHighest ? 1 : nextIntimateNum > 0 ? intimateNum / nextIntimateNum : 0
  return (
    <div
      className={css.panel}
      role="dialog"
      aria-modal="true"
      aria-label="亲密等级"
      data-expanded={isExpanded}
    >
      <Asset name={picture('bg_intimate_privilege')} className={css.ground} />
      <header className={css.header}>
        <button type="button" className={css.level} onClick={() => ruleUrl && void openWebView(ruleUrl)}>
          亲密等级 <b>Lv.{cpInfo.intimateLevel}</b>
          <Asset name={picture('icon_help_intimate')} width={18} height={18} label="亲密度规则" />
        </button>
        <button type="button" className={css.space} onClick={enterSpace}>
          {cpInfo.tips && <span className={css.tips}>{cpInfo.tips}</span>}
          <span className={css.heart}>
            <Asset
              name={picture('icon_intimate_level_heart')}
              width={30}
              height={30}
              label={cpInfo.tips ? '' : '好友空间'}
            />
            <small>lv.{cpInfo.intimateLevel}</small>
          </span>
        </button>
      </header>
      <p className={css.value}>
        当前亲密度：{intimateNum}
        {!isHighest && <span>（距下一等级差 {nextIntimateNum - intimateNum}）</span>}
      </p>
      <div className={css.track}>
        <div style={{ width: `${100 * Math.min(Math.max(part, 0), 1)}%` }} />
      </div>
      <PrivilegeLadder privileges={privilegeList} level={intimate.intimateLevel} />
      <button
        type="button"
        className={css.toggle}
        aria-expanded={isExpanded}
        onClick={() => setExpanded(!isExpanded)}
      >
        <Asset
          name={picture(`icon_intimate_introduce_${isExpanded ? 'up' : 'down'}`)}
          width={12}
          height={12}
        />
        {isExpanded ? '收起' : '展开'}
      </button>
    </div>
  )
}
