/** What dama and tavla are made of: a wooden board with ivory and ebony discs, the players above and below it. */
export * from './BoardTable.tsx';
export * from './discs.tsx';
export * from './WoodBoard.tsx';
