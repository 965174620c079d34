/** People type letter by letter while things happen: every letter is where it was meant, or still in its field. */
import type { Channel, DmChannel, Message, Server, ServerPayload } from '../src/domain/records.ts';
import { expect, type Person, test } from './people.ts';

/**
 * This matches the message field of a channel or a conversation, but not the short one in
 * somebody's profile, whose name ends in 'kullanıcısına mesaj'.
 */
const composer = ({ page }: Person) =>
  page.getByRole('textbox', { name: /kanalına mesaj$|sohbetine mesaj$/ });
const button = ({ page }: Person, name: string) => page.getByRole('button', { name, exact: true });
/**
 * The keys go to whatever has the focus, not to a chosen field. So the values checked later tell
 * where the focus really was.
 */
const type = ({ page }: Person, text: string) => page.keyboard.type(text, { delay: 20 });

async function community(person: Person): Promise<ServerPayload> {
  const { servers } = await person.ask<{ servers: Server[] }>('GET /api/me');
  return person.ask(`GET /api/servers/${servers[0]!.id}`);
}

test('a sentence is written to its end, whatever comes and whatever is clicked', async ({ person }) => {
  const [ayse, can] = [await person('ayse'), await person('can')];
  const { server, channels } = await community(ayse);
  const general = channels.find(({ name }) => name === 'genel')!;
  // The poll is there before the typing begins, since one of the happenings votes in it.
  await ayse.ask(`POST /api/channels/${general.id}/messages`, {
    content: '',
    poll: {
      question: 'Ne oynuyoruz?',
      options: ['Okey', 'Batak'].map((text) => ({ text, emoji: null })),
      multi: false,
      duration: 24,
    },
  });
  const toast = can.page.locator('[data-sonner-toast]');
  const ringing = can.page.getByRole('alertdialog', { name: 'Ayse arıyor' });

  // The order matters: the friend request has to be sent before it is accepted, and the call comes
  // last because it must still be ringing at the end.
  const happenings: (() => Promise<unknown>)[] = [
    () => button(can, 'Sustur').click(),
    () => can.page.getByRole('log').getByText('Okey').click(),
    () => button(can, 'genel').click(),
    async () => {
      await ayse.ask('POST /api/friends', { username: 'can' });
      await toast.click({ position: { x: 60, y: 20 } });
    },
    async () => {
      const rules = { message: '', rules: ['Kibar ol'], required: false };
      await ayse.ask(`PUT /api/servers/${server.id}/rules`, rules);
      // The button shows that the rules have reached can's page, so the next letters are typed
      // with them already there.
      await button(can, 'Kurallar').waitFor();
    },
    () => can.page.setViewportSize({ width: 500, height: 900 }),
    () => can.page.setViewportSize({ width: 1440, height: 900 }),
    async () => {
      await can.ask(`POST /api/friends/${ayse.user.id}/accept`);
      await button(ayse, 'Arkadaşlar').click();
      await button(ayse, 'Mesaj gönder').click();
      await button(ayse, 'Sesli arama başlat').click();
      await ringing.waitFor();
    },
  ];
  // This is the only click into the field. Afterwards the page itself has to bring the letters
  // back to it.
  await composer(can).click();
  let sentence = 'bu';
  await type(can, sentence);
  for (const happen of happenings) {
    await happen();
    // The space in front is part of the test: on a button that kept the focus it would press that
    // button again. The sentence grows from 'bu' to 'bu akşam', then 'bu akşam akşam', one word
    // for each happening.
    await type(can, ' akşam');
    sentence += ' akşam';
    await expect(composer(can)).toHaveValue(sentence);
  }
  await can.page.keyboard.press('Enter');
  // Typed right after Enter, so the field must have been emptied by then and must not be emptied
  // later.
  await type(can, ' ne');
  await expect(composer(can)).toHaveValue(' ne');
  await expect(ringing).toBeVisible();
  // Still pressed means that it was switched once, and that no space or Enter reached it.
  await expect(button(can, 'Sustur')).toHaveAttribute('aria-pressed', 'true');

  // What can't be passed by waits until the hands rest.
  const rules = can.page.getByRole('dialog', { name: /kuralları|hoş geldin/ });
  await expect(rules).toHaveCount(0);
  // The rules were held back while something stood in the field. Emptying it lets them appear.
  await composer(can).fill('');
  await expect(rules).toBeVisible();
});

test('a late answer finds people where they have gone on writing', async ({ person, korva }) => {
  const [ayse, can] = [await person('ayse'), await person('can')];
  const { channels } = await community(can);
  const general = channels.find(({ name }) => name === 'genel')!;
  await can.ask(`POST /api/channels/${general.id}/messages`, { content: 'selam' });

  // The request is held until end is called, and met tells when it has come. In between ayse goes
  // on typing.
  const opening = korva.trouble.add({ on: 'POST /api/dms', hold: true });
  await ayse.page.getByRole('log').getByText('selam', { exact: true }).waitFor();
  await ayse.page.getByRole('log').getByRole('button', { name: 'Can' }).last().click();
  const line = ayse.page.getByRole('textbox', { name: 'Can kullanıcısına mesaj' });
  await line.click();
  await type(ayse, 'gelecek misin?');
  await ayse.page.keyboard.press('Enter');
  await opening.met;
  // The first message is still on its way here. Once it is let go, the rest must land in the same
  // line, giving 'ona söyleme', instead of being cleared or taken to another view.
  await type(ayse, 'ona');
  opening.end();
  const hasArrived = async () => (await can.ask<DmChannel[]>('GET /api/dms')).some(({ unread }) => unread);
  await expect.poll(hasArrived).toBe(true);
  await type(ayse, ' söyleme');
  await expect(line).toHaveValue('ona söyleme');
  await ayse.page.keyboard.press('Escape');
  await expect(composer(ayse)).toBeFocused();

  await type(ayse, 'yarın');
  await ayse.page.keyboard.press('Enter');
  const mine = ayse.page.getByRole('article').filter({ hasText: 'yarın' });
  // The message has to be saved before it is edited, or the arrow key would come too early.
  await expect(mine).not.toHaveClass(/sending/);
  const saving = korva.trouble.add({ on: 'PATCH /api/messages', hold: true });
  await ayse.page.keyboard.press('ArrowUp');
  await expect(ayse.page.getByRole('textbox', { name: 'Mesajı düzenle' })).toBeFocused();
  await type(ayse, ' akşam');
  await ayse.page.keyboard.press('Enter');
  await saving.met;
  // The change is still being saved, but the focus is already back in the channel's field. The
  // late answer must neither take it away nor clear 'sekizde'.
  await type(ayse, 'sekizde');
  saving.end();
  await expect(mine).toContainText('yarın akşam');
  await type(ayse, ' olsun');
  await expect(composer(ayse)).toHaveValue('sekizde olsun');
});

test('what vanishes under the hands hands nothing on', async ({ person }) => {
  const [ayse, can] = [await person('ayse'), await person('can')];
  const { server } = await community(ayse);
  const make = (name: string, kind: string) =>
    ayse.ask<Channel>(`POST /api/servers/${server.id}/channels`, { name, kind });
  const [plans, forum, gifts] = [
    await make('plan', 'text'),
    await make('konu', 'forum'),
    await make('hediye', 'text'),
  ];

  await button(can, 'plan').click();
  const message = await ayse.ask<Message>(`POST /api/channels/${plans.id}/messages`, { content: 'geliyor' });
  await can.page.getByRole('log').getByRole('button', { name: 'Ayse' }).last().click();
  await can.page.getByRole('textbox', { name: 'Ayse kullanıcısına mesaj' }).click();
  await type(can, 'aramızda');
  await ayse.ask(`DELETE /api/messages/${message.id}`);
  await can.page.getByRole('log').getByText('geliyor').waitFor({ state: 'detached' });
  // The profile went away with its message, and the focus with it. These letters must end nowhere,
  // since a private line could otherwise be continued in the channel.
  await type(can, ' kalsın');
  await expect(composer(can)).toHaveValue('');

  // Deletes the channel that can is in, waits until the page has gone to 'genel', and types on.
  // Without waiting for the name of the field, the check could look at the old channel's.
  const remove = async ({ id, name }: Channel) => {
    await ayse.ask(`DELETE /api/channels/${id}`);
    await button(can, name).waitFor({ state: 'detached' });
    await expect(composer(can)).toHaveAccessibleName('#genel kanalına mesaj');
    await type(can, ' kalsın');
    await expect(composer(can)).toHaveValue('');
  };
  await button(can, 'konu').click();
  await button(can, 'Yeni gönderi').click();
  await type(can, 'aramızda');
  await remove(forum);

  await button(can, 'hediye').click();
  await type(can, 'aramızda');
  // Makes sure that there is a draft before the channel goes, as the notice at the end is about
  // it.
  await expect(composer(can)).toHaveValue('aramızda');
  await remove(gifts);
  // What was written there isn't lost.
  await expect(can.page.getByText('Yazdığın kanal artık yok')).toBeVisible();
});

test('at a table beside the chat letters belong to the game, and the talk key to nobody’s field', async ({
  person,
}) => {
  const ayse = await person('ayse');
  // Stored before the reload, so that the page starts with a key for talking.
  await ayse.page.evaluate(() => localStorage.setItem('korva.audio', '{"inputMode":"ptt"}'));
  await ayse.page.reload();
  await button(ayse, 'Oyun').click();
  await button(ayse, 'Oyun / Bizim Mekân').click();
  await button(ayse, 'Oyunlar').click();
  await button(ayse, 'Sohbeti aç').click();
  await expect(composer(ayse)).toBeFocused();
  for (const name of ['Kelime Avı masası aç', 'Masaya otur', 'Başlat']) await button(ayse, name).click();
  // The game takes the focus from the chat when it starts, without a click on the board.
  await expect(ayse.page.getByRole('group', { name: 'Kelime Avı tahtası' })).toBeFocused();
  await type(ayse, 'kalem');
  await expect(composer(ayse)).toHaveValue('');

  // The key goes down at the board and stays down while the focus moves to the chat.
  await ayse.page.keyboard.down('v');
  await button(ayse, 'genel').click();
  await expect(composer(ayse)).toBeFocused();
  // Pressing a key that is already down counts as a repeat, as when it is held. If these three
  // reached the field, it would read 'vvvvay' at the end. After the release, v is a letter again.
  for (let repeat = 0; repeat < 3; repeat++) await ayse.page.keyboard.down('v');
  await ayse.page.keyboard.up('v');
  await type(ayse, 'vay');
  await expect(composer(ayse)).toHaveValue('vay');
});
