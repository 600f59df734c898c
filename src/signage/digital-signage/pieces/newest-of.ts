/** The record as the server has it now, from the list of its kind; as it was opened when it has gone, which the server then says. */
export const newestOf = async <Item extends { _id: string }>(opened: Item, list: () => Promise<readonly Item[]>): Promise<Item> =>
  (await list()).find(({ _id }) => _id === opened._id) ?? opened
