import { currentEdition } from '~/core/editions'

/** Gives the views the colours of the current edition, as the custom properties of theme.css. */
export function applyTheme(): void {
  const { colors } = currentEdition().brand
  const values = {
    '--color-primary': colors.primary,
    '--gradient-start': colors.gradientStart,
    '--gradient-end': colors.gradientEnd,
    '--color-background': colors.background,
    '--color-text': colors.text,
    '--color-text-light': colors.textLight,
  }
  for (const [name, value] of Object.entries(values)) document.documentElement.style.setProperty(name, value)
}
