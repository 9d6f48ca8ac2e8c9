import { isVideoPrice, type NetCallPrice } from '~/call/models/NetCallPriceInfo'
import { parseHexColor } from '~/ui/helpers/colors'
import { Icon } from '~/ui/pictures/Icon'
import { NetworkImageView } from '~/ui/pictures/NetworkImageView'
import css from './PriceSheet.module.css'

interface Props {
  option: NetCallPrice
  onTap: () => void
}

/** A button for one way to call somebody, with its price. */
export function PriceOption({ option, onTap }: Props) {
  const { title, desc, tips, tipsColor } = option
  const isVideo = isVideoPrice(option)
  const sign = (
    <span className={css.sign} data-video={isVideo}>
      <Icon name={isVideo ? 'video' : 'phone'} size={28} />
    </span>
  )
  return (
    <button type="button" className={css.option} onClick={onTap}>
      <span className={css.picture}>
        <NetworkImageView
          url={option.pic}
          width={60}
          height={60}
          radius="50%"
          eager
          placeholder={sign}
          errorView={sign}
        />
        {tips && (
          <span className={css.tips} style={{ background: parseHexColor(tipsColor.trim()) ?? undefined }}>
            {tips}
          </span>
        )}
      </span>
      <strong className={css.title}>{title}</strong>
      <span className={css.price}>{desc}</span>
    </button>
  )
}
