/** Friends play at a table of their voice channel, each in a page of their own. */
import { expect, type Person, test } from './people.ts';

/**
 * Without exact, 'Oyun' would also match longer names such as 'Oyun / Bizim Mekân'.
 */
const channel = ({ page }: Person, name: string) =>
  page.getByRole('complementary', { name: 'Kanallar' }).getByRole('button', { name, exact: true });
/** Joins the voice channel and opens it. */
async function enter(friend: Person): Promise<void> {
  await channel(friend, 'Oyun').click();
  await friend.page.getByRole('button', { name: 'Oyun / Bizim Mekân' }).click();
}
const panel = ({ page }: Person) => page.getByRole('complementary', { name: 'Oyun', exact: true });
const openGames = ({ page }: Person) => page.getByRole('button', { name: 'Oyunlar', exact: true });
const press = (person: Person, name: string) =>
  panel(person).getByRole('button', { name, exact: true }).click();

test('a table opens in the voice channel, everybody sees the same game, and a reload comes back to it', async ({
  person,
}) => {
  const [ayse, can, ece] = [await person('ayse'), await person('can'), await person('ece')];
  const scripts: string[] = [];
  // This listens from here on, after the page has first loaded.
  ayse.page.on('request', (request) => scripts.push(request.url()));
  const friends = [ayse, can, ece];
  for (const friend of friends) {
    await enter(friend);
    await openGames(friend).waitFor();
  }
  // The code of the panel is fetched only when somebody opens it, so this has to be checked before
  // the clicks below.
  expect(scripts.filter((url) => /GamePanel/.test(url))).toEqual([]);
  for (const friend of friends) await openGames(friend).click();

  await press(ayse, 'Pişti masası aç');
  await press(ayse, 'Masaya otur');
  await press(can, 'Masaya otur');
  await press(ayse, 'Başlat');

  // Whoever has the turn plays, until both have.
  const hand = (friend: Person) => panel(friend).getByRole('button', { name: / oyna$/ });
  await expect(hand(ayse)).toHaveCount(4);
  await expect(hand(can)).toHaveCount(4);
  // Two hands of four and four cards on the table leave 40 of 52. Ece only watches, so she sees
  // the deck but has no hand.
  await expect(panel(ece).getByRole('img', { name: 'Destede 40 kart' })).toBeVisible();
  await expect(hand(ece)).toHaveCount(0);
  // Who begins isn't fixed, so both pages are watched and the first to show the turn wins.
  const first = await Promise.race(
    [ayse, can].map(async (friend) => {
      await panel(friend).getByText('Sıra sende').waitFor();
      return friend;
    }),
  );
  const second = first === ayse ? can : ayse;
  for (const friend of [first, second]) {
    // Only a card that can be played matches, so the second player's click waits until the turn
    // has passed. Each hand then goes from four to three.
    await panel(friend)
      .getByRole('button', { name: / oyna$/, disabled: false })
      .first()
      .click();
    await expect(hand(friend)).toHaveCount(3);
  }

  await ayse.page.reload();
  await enter(ayse);
  // The panel is back without another click on 'Oyunlar'.
  await expect(hand(ayse).first()).toBeVisible();
  await press(can, 'Masadan kalk (oyun biter)');
  await expect(panel(ece).getByText('En az iki oyuncu gerekiyor.')).toBeVisible();
});
