import { useEffect, useRef, useState } from 'react'
import { moments } from '~/core/moments'
import { serviceNow } from '~/core/serviceClock'
import { Button } from '~/ui/controls/Button'
import { StatusView } from '~/ui/feedback/StatusView'
import { LoadingSpinner } from '~/ui/motion/LoadingSpinner'
import { Asset } from '~/ui/pictures/Asset'
import { AvatarView } from '~/ui/pictures/AvatarView'
import { useGuarded } from '~/ui/useGuarded'
import { useMoments } from '~/ui/useMoments'
import { useWatch } from '~/ui/useWatch'
import { type AIPayBean, type AITplBean, hasEndlessCard } from '../models/AIPayBean'
import type { AiChatCardSeller } from './AiChatCardSeller'
import css from './AiChatPaySheet.module.css'
import { formatCountdown } from './formatCountdown'

/** What a card gives, what it costs, and until when the user has one. */
export function AiChatPaySheet({ seller }: { seller: AiChatCardSeller }) {
  const { cards } = seller
  const { phase, data, error } = useWatch(cards)
  useWatch(seller.chosenId)
  const isPaying = useWatch(seller.isPaying)
  const [buy] = useGuarded(() => seller.buy())
  useEffect(() => {
    seller.payments.greet(seller)
    void seller.cards.refresh()
  }, [seller])
  useMoments([moments.networkBack, moments.userBack], () => seller.renew())

  const info = data?.info
  const isEndless = info !== undefined && hasEndlessCard(info)
  return (
    <div className={css.sheet}>
      <Asset name="assets/images/ai/bg_ai_recharge.webp" className={css.picture} />
      <header className={css.header}>
        <h2 className={css.title}>
          购买后可获得与<em>{info?.robotName ?? ' '}</em>的专属畅聊时长
        </h2>
        <ul className={css.benefits}>
          <li>
            <Asset name="assets/images/ai/ic_ai_im.png" width={48} height={48} />
            免费聊天
          </li>
          <li>
            <Asset name="assets/images/ai/ic_ai_call.png" width={48} height={48} />
            免费通话
          </li>
        </ul>
      </header>
      {info ? (
        <BuyerCard info={info} />
      ) : phase === 'error' ? (
        <StatusView kind="error" error={error} onButton={() => cards.refresh()} />
      ) : (
        <div className={css.wait} role="status" aria-label="加载中">
          <LoadingSpinner size={24} stroke={2} />
        </div>
      )}
      {info && !isEndless && (
        <div className={css.plans}>
          {info.tplList.map((plan) => (
            <PlanTile
              key={plan.tplId}
              plan={plan}
              selected={plan === seller.plan}
              couponEndsAt={data.couponEndsAt}
              onCouponEnd={() => void seller.renew()}
              onTap={() => seller.chosenId.set(plan.tplId)}
            />
          ))}
        </div>
      )}
      {info && (
        <div className={css.foot}>
          <Button
            wide
            className={isEndless ? undefined : css.pulse}
            disabled={isEndless}
            busy={isPaying}
            onClick={() => void buy()}
          >
            {isEndless ? '已开通' : '立即开通'}
          </Button>
        </div>
      )}
    </div>
  )
}

function BuyerCard({ info }: { info: AIPayBean }) {
  const { userHeadpic, robotHeadpic, title, payExpireTime, payExpireTimeAt } = info
  return (
    <section className={css.pair}>
      <span className={css.heads}>
        <AvatarView url={userHeadpic} size={60} />
        <AvatarView url={robotHeadpic} size={60} />
        <Asset name="assets/images/ai/ic_ai_head_link.png" width={28} height={28} className={css.link} />
      </span>
      <span className={css.state}>
        <b>{title}</b>
        {payExpireTime > 0 && payExpireTimeAt && <small>{payExpireTimeAt}失效</small>}
      </span>
    </section>
  )
}

interface TileProps {
  plan: AITplBean
  selected: boolean
  couponEndsAt: number
  onCouponEnd: () => void
  onTap: () => void
}

function PlanTile({ plan, selected, couponEndsAt, onCouponEnd, onTap }: TileProps) {
  const { tplName, money, discountMoney, couponExpire, couponTitle, leftTag } = plan
  return (
    <button type="button" className={css.plan} aria-pressed={selected} onClick={onTap}>
      {leftTag && <span className={css.corner}>{couponTitle || leftTag}</span>}
      <span className={css.name}>{tplName}</span>
      <span className={css.price}>
        <small>￥</small>
        {money}
      </span>
      <span className={css.discount}>优惠{discountMoney}元</span>
      {couponExpire > 0 && <Countdown endsAt={couponEndsAt} onEnd={onCouponEnd} />}
    </button>
  )
}

function Countdown({ endsAt, onEnd }: { endsAt: number; onEnd: () => void }) {
  const [now, setNow] = useState(serviceNow)
  const isOver = now >= endsAt
  const end = useRef(onEnd)
  end.current = onEnd
  const wasSeen = useRef(false)
  useEffect(() => {
    // What ended before the sheet opened is loaded anew with it.
    if (isOver) return wasSeen.current ? end.current() : undefined
    wasSeen.current = true
    const timer = setInterval(() => setNow(serviceNow()), 1000)
    return () => clearInterval(timer)
  }, [isOver])
  return <time className={css.countdown}>{formatCountdown(Math.ceil((endsAt - now) / 1000))}</time>
}
