import { perEdition } from '~/core/editions'

/** What the editions draw in different ways around the posts. */
export const squareLook = perEdition({
  common: {
    publish: { name: 'assets/images/dynamic_publish/icon_push_dynamic.png', width: 18 },
    /** The floating button of circles and own posts; the common edition draws it itself. */
    add: null,
    /** Only the list of friends says that it loads more. */
    quietTabs: ['hot', 'latest'] as readonly string[],
  },
  nolo: {
    publish: {
      name: 'packages/brand_nolo/assets/images/nolo_dynamic/icon_home_publish_state.png',
      width: 16,
    },
    add: 'packages/brand_nolo/assets/images/nolo_dynamic/icon_dynamic_add.png',
    quietTabs: [] as readonly string[],
  },
})
