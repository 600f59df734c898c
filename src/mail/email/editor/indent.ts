/*
 * Keeps an indent level from 0 to 8 on paragraphs and headings, written to HTML as a left margin
 * of 32px a level and read back from one. Tab and Shift-Tab go through `indentOrNestList`, which
 * nests or lifts the item inside a list and elsewhere changes the level of the selected blocks.
 */
import { type Command, type Editor, Extension } from '@tiptap/core'
import { clamp } from '~/foundation/geometry/clamp'

const indentable = ['paragraph', 'heading']
const deepestIndent = 8
const indentPx = 32

type IndentStep = 1 | -1

/** Goes by the number alone, whatever its unit. */
const indentOfMargin = (margin: string) => clamp(Math.round((Number.parseInt(margin, 10) || 0) / indentPx), 0, deepestIndent)

const changeBlockIndent =
  (step: IndentStep): Command =>
  ({ tr }) => {
    // Setting an attribute changes no node's size, so the positions of this walk stay right while
    // steps are added.
    tr.doc.nodesBetween(tr.selection.from, tr.selection.to, (node, position) => {
      if (!indentable.includes(node.type.name)) return
      const indent = clamp(node.attrs.indent + step, 0, deepestIndent)
      // A block already at 0 or 8 adds no step on a press further that way.
      if (indent !== node.attrs.indent) tr.setNodeAttribute(position, 'indent', indent)
    })
    return tr.docChanged
  }

export function indentOrNestList(editor: Editor, step: IndentStep): void {
  const chain = editor.chain().focus()
  if (!editor.isActive('listItem')) chain.command(changeBlockIndent(step)).run()
  else if (step > 0) chain.sinkListItem('listItem').run()
  else chain.liftListItem('listItem').run()
}

/** Indents paragraphs by a margin, which every mail program shows. Tab never leaves the editor. */
export const indentBlock = Extension.create({
  name: 'indentBlock',
  // Before the lists' own Tab.
  priority: 200,
  addGlobalAttributes: () => [
    {
      types: indentable,
      attributes: {
        indent: {
          default: 0,
          // A margin of 40px gives round(1.25) = 1 and is written back as 32px.
          parseHTML: (element) => indentOfMargin(element.style.marginLeft),
          renderHTML: ({ indent }) => (indent > 0 ? { style: `margin-left:${indent * indentPx}px` } : {}),
        },
      },
    },
  ],
  addKeyboardShortcuts() {
    const press = (step: IndentStep) => () => {
      indentOrNestList(this.editor, step)
      return true
    }
    return { Tab: press(1), 'Shift-Tab': press(-1) }
  },
})
