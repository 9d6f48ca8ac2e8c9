import { currentEdition } from '~/core/editions'

/** The colours of the current edition, as the custom properties of tokens.css. */
export function themeColors(): Readonly<Record<string, string>> {
  const { colors } = currentEdition().brand
  return {
    '--color-primary': colors.primary,
    '--color-primary-deep': colors.deep,
    '--gradient-start': colors.gradientStart,
    '--gradient-end': colors.gradientEnd,
  }
}

export function applyTheme(): void {
  for (const [name, value] of Object.entries(themeColors()))
    document.documentElement.style.setProperty(name, value)
}
