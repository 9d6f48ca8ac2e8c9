import { findPage } from './pages'

/** Whether the feature behind a path is switched off. */
export const isFeatureGated = (path: string): boolean => findPage(path)?.page.available() === false
export const featureNameOf = (path: string): string => findPage(path)?.page.feature ?? '该功能'
