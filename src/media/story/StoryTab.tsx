import { StoryTheaterHome } from './StoryTheaterHome'

/** The main tab "音频". */
export default function StoryTab() {
  return <StoryTheaterHome showTitleHeader ownBackground />
}
