import { Icon, type IconName } from '~/ui/pictures/Icon'

interface Props {
  animation: string
  selected: boolean
  icon: IconName
}

export function AnimatedTabIcon({ icon }: Props) {
  return <Icon name={icon} size={26} />
}
