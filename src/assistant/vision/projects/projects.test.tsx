/*
 * Checks the project picker and the project editor through what a user sees and clicks, with mocks
 * in place of the parent's callbacks. The editor test is one long sequence in which each step
 * builds on the state the previous one left.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, test, vi } from 'vitest'
import type { VisionProject } from '../data/records'
import { ProjectEditModal } from './ProjectEditModal'
import { ProjectPicker } from './ProjectPicker'

afterEach(cleanup)

/**
 * Builds an active project whose name comes from its id, so a test can find its row by text;
 * fields overrides any of the defaults.
 */
const project = (id: string, fields: Partial<VisionProject> = {}): VisionProject => ({
  id,
  name: `${id} 프로젝트`,
  color: 'teal',
  archived: false,
  created_at: '',
  updated_at: '',
  ...fields,
})

test('the picker keeps archived projects behind a switch', () => {
  const onSelect = vi.fn()
  const archived = ['가', '나'].map((id) => project(id, { archived: true }))
  render(
    <ProjectPicker
      projects={archived}
      selectedId="없음"
      countsByProject={{ 가: { total: 3, done: 2 } }}
      onSelect={onSelect}
      onCreateNew={vi.fn()}
    />,
  )
  fireEvent.click(screen.getByText('프로젝트 선택'))
  expect(screen.getByText('활성 프로젝트 없음')).toBeTruthy()
  fireEvent.click(screen.getByText('보관된 2개 보기'))
  expect(screen.getByText('보관된 2개 숨기기')).toBeTruthy()
  // 2 of 3 done rounds to 67%. The other project has no entry in the counts and falls back to 0%.
  expect(screen.getByText('67%')).toBeTruthy()
  fireEvent.click(screen.getByText('가 프로젝트'))
  expect(onSelect).toHaveBeenCalledWith('가')
  // The notice sits inside the menu, so its absence shows that the choice closed it.
  expect(screen.queryByText('활성 프로젝트 없음')).toBeNull()
})

test('the editor saves trimmed texts, stays after a failure, and closes only itself', async () => {
  const [onClose, onSave] = [vi.fn(), vi.fn()]
  const editor = render(<ProjectEditModal onClose={onClose} onSave={onSave} />)
  const create = screen.getByText<HTMLButtonElement>('생성')
  const type = (text: string) => fireEvent.change(screen.getByLabelText(/이름/), { target: { value: text } })
  type('   ')
  expect(create.disabled).toBe(true)
  type(' 로드맵 ')

  onSave.mockRejectedValueOnce(new Error('잠김'))
  await act(async () => create.click())
  expect(onClose).not.toHaveBeenCalled()

  // Keeps the second save pending until the test calls saved, which leaves room to try closing the
  // editor in between.
  let saved = () => {}
  onSave.mockImplementation(() => new Promise<void>((resolve) => (saved = resolve)))
  await act(async () => create.click())
  expect(onSave).toHaveBeenLastCalledWith({ name: '로드맵', description: '', color: 'indigo', publish_channel: '' })
  // During a pending save this button does nothing, while Escape still closes the editor.
  fireEvent.click(screen.getByLabelText('닫기'))
  expect(onClose).not.toHaveBeenCalled()
  fireEvent.keyDown(document.body, { key: 'Escape' })
  expect(onClose).toHaveBeenCalledTimes(1)
  editor.unmount()
  // The save settles after the editor is gone. A second onClose here could close something the
  // parent has opened since.
  await act(async () => saved())
  expect(onClose).toHaveBeenCalledTimes(1)
})
