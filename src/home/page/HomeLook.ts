import type { ComponentType } from 'react'
import type { HomeListType } from '../lists/HomeListNotifier'

interface Picture {
  readonly name: string
  readonly width: number
  readonly height: number
}

interface TabsProps {
  tabs: readonly string[]
  selected: number
  onSelect: (index: number) => void
  label: string
}

/** How an edition arranges the home page. */
export interface HomeLook {
  readonly tabs: readonly {
    /** The name by which links of the service open the tab. */
    readonly key: string
    readonly label: string
    readonly list: HomeListType
    readonly nobody: string
  }[]
  readonly header: {
    /** The picture above the entries. */
    readonly title: (Picture & { readonly label: string }) | null
    /**
     * The height below the status bar without entries. `heightWithEntries` is the height with them, `heightOfTabs` what
     * stays when the list has moved up.
     */
    readonly height: number
    readonly heightWithEntries: number
    readonly heightOfTabs: number
    readonly entry: Pick<Picture, 'width' | 'height'>
    readonly Tabs: ComponentType<TabsProps>
    readonly filter: Picture
  }
  readonly nobody: Picture
  readonly locationOff: Picture
  /** Whether a bubble tells women how to begin a chat. */
  readonly hasChatGuide: boolean
  /** Where the page offers a chat with the person who was just greeted. */
  readonly struckUpAt: 'top' | 'bottom'
}
