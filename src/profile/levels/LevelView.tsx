import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import type { LevelInfo } from './LevelInfo'
import css from './LevelView.module.css'

interface Props {
  /** "wealth" is the level for coins spent, "charm" the level for income earned. */
  kind: 'wealth' | 'charm'
  info: LevelInfo
}

export function LevelView({ kind, info }: Props) {
  const { levelExp, nextLevel, nextLevelExp } = info
  const isWealth = kind === 'wealth'
  const isTop = nextLevel === null
  const part = isTop ? 1 : nextLevelExp < 1 ? 0 : Math.min(1, Math.max(0, levelExp / nextLevelExp))
  return (
    <div className={css.scroll}>
      <section className={css.card} data-kind={kind}>
        <Asset name="assets/images/mine/bg_level_top.png" className={css.ground} />
        <span className={css.portrait}>
          <AvatarView url={info.headPic} size={80} />
        </span>
        <h2 className={css.level}>
          {isTop ? '已满级' : `Lv.${isWealth ? info.userLevel : info.charmLevel}`}
        </h2>
        <p className={css.line}>
          <span>
            当前{isWealth ? '财富值' : '魅力值'}
            {levelExp}
          </span>
          {!isTop && (
            <span className={css.distance}>
              距离升级还差<b>{Math.max(0, nextLevelExp - levelExp)}</b>
            </span>
          )}
        </p>
        <span className={css.bar}>
          <span style={{ width: `${part * 100}%` }} />
        </span>
        <p className={css.rule}>
          每{isWealth ? '花费' : '收益'}1金币，增加1{isWealth ? '财富值' : '魅力值'}
        </p>
      </section>
      {info.levelPic && (
        <NetworkImageView
          url={info.levelPic}
          radius={13}
          label="等级说明"
          className={css.picture}
          errorView={<span className={css.noPicture} />}
        />
      )}
    </div>
  )
}
