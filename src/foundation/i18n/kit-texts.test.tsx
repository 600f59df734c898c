/*
 * Renders the same kit button at three depths to show that its language follows the nearest
 * `KitLanguage`, not the window's locale alone.
 */
import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { CopyButton } from '~/foundation/kit/buttons/CopyButton'
import { KitLanguage } from './kit-texts'
import { I18nProvider } from './provider'

it('has the kit speak English within a translated screen only', () => {
  localStorage.setItem('relay-desk.locale', 'en')
  const button = <CopyButton text="" />
  render(
    <I18nProvider>
      {button}
      <KitLanguage>
        {button}
        <KitLanguage koreanOnly>{button}</KitLanguage>
      </KitLanguage>
    </I18nProvider>,
  )
  // In document order: outside of `KitLanguage`, directly within it, and under the nested
  // `koreanOnly`.
  expect(screen.getAllByRole('button').map(({ textContent }) => textContent)).toEqual(['복사', 'Copy', '복사'])
})
