import { NavBar } from '~/ui/controls/NavBar'
import css from './ListenPagerPage.module.css'
import { StoryTheaterHome } from './StoryTheaterHome'

/** The stories as a page, for editions in which they have no main tab. */
export default function ListenPagerPage() {
  return (
    <div className={css.page}>
      <NavBar title="听故事" clear />
      <StoryTheaterHome showTitleHeader={false} ownBackground={false} />
    </div>
  )
}
