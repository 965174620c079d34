/*
 * Fills the common game lobby with the art, texts, options and rules of this game. The roles to be
 * dealt are visible to everybody, while the settings appear for seated players. A setting is not
 * stored here: each toggle sends its one field as a config operation, and the value shown comes
 * back with the state. The common lobby gets the same state and act for its own part.
 */
import type { VampirState } from '../../../../domain/games/vampir.ts';
import type { TextKey } from '../../../catalog/index.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { type Act, GameLobby, OptionToggleGroup } from '../../kit/index.ts';
import { roleName } from './roles.ts';
import { VampirRolePortrait } from './VampirRolePortrait.tsx';
import { VillageSkyline } from './village.tsx';

/**
 * Labels for the usual lengths in seconds. The choices themselves come from config.days, so an
 * entry here does not add an option.
 */
const DAY_LENGTHS: Record<number, TextKey> = { 60: '1 dk', 90: '1,5 dk', 120: '2 dk', 180: '3 dk' };

/**
 * A length without a label is still readable: 90 gives '1,5 dk' from the table, while 75 would
 * give '75 sn'.
 */
const dayLength = (seconds: number): string =>
  DAY_LENGTHS[seconds] ? translate(DAY_LENGTHS[seconds]) : translate('{n} sn', { n: seconds });

export function VampirLobby({ s, act }: { s: VampirState; act: Act }) {
  // The minimum comes from the state and serves both as the count given to the lobby and as the
  // number in its text, so the two cannot differ.
  const { config, min_players: n, me } = s;
  return (
    <GameLobby
      className="vampir-lobby"
      state={s}
      act={act}
      art={
        <>
          <VillageSkyline />
          <span className="portraits">
            <VampirRolePortrait role="koylu" size={38} />
            <VampirRolePortrait role="vampir" size={54} />
            <VampirRolePortrait role="gozcu" size={38} />
          </span>
        </>
      }
      title={translate('Vampir Köylü')}
      subtitle={translate('5–12 kişi · gece vampirler avlanır, gündüz köy oylar')}
      columns={4}
      least={{ count: n, text: translate('En az {n} oyuncu gerekiyor (bilgisayar ekleyebilirsin).', { n }) }}
      options={
        <>
          <Composition s={s} />
          {me.seat !== null && (
            <>
              <OptionToggleGroup
                label={translate('Gündüz')}
                value={config.day}
                options={config.days.map((value) => ({ value, label: dayLength(value) }))}
                onChange={(day) => act({ op: 'config', day })}
              />
              <OptionToggleGroup
                label={translate('Ölenin rolü')}
                value={config.reveal}
                options={[
                  { value: true, label: translate('Açılır') },
                  { value: false, label: translateWithContext('rol', 'Gizli') },
                ]}
                onChange={(reveal) => act({ op: 'config', reveal })}
              />
              <OptionToggleGroup
                label={translate('Soytarı (7+)')}
                value={config.jester}
                options={[
                  { value: false, label: translate('Yok') },
                  { value: true, label: translate('Var') },
                ]}
                onChange={(jester) => act({ op: 'config', jester })}
              />
              <OptionToggleGroup
                label={translate('Gece mikrofon')}
                value={config.night_mute}
                options={[
                  { value: true, label: translate('Kapanır') },
                  { value: false, label: translate('Açık kalır') },
                ]}
                onChange={(night_mute) => act({ op: 'config', night_mute })}
              />
            </>
          )}
        </>
      }
      rules={[
        translate(
          'Gece vampirler birlikte bir kurban seçer; doktor birini korur, gözcü birinin vampir olup olmadığını öğrenir.',
        ),
        translate(
          'Gündüz herkes konuşur, sonra oylanır: en çok oyu tek başına alan asılır; eşitlikte kimse asılmaz.',
        ),
        translate('Vampirler ölünce köy, vampirler köylülere sayıca yetişince vampirler kazanır.'),
        translate('Gece sesli kanalda konuşulmaz; vampirler kendi aralarında fısıltıyla yazışır.'),
      ]}
    />
  );
}

/** The roles that will be dealt, each once with its number. */
const Composition = ({ s: { composition } }: { s: VampirState }) => (
  <div role="group" aria-label={translate('Roller')} className="composition">
    {[...new Set(composition)].map((role) => {
      // The set keeps each role once, in the order of its first appearance, and the full list is
      // counted for each. Two vampir and three koylu become two entries, with 2 and 3.
      const count = composition.filter((other) => other === role).length;
      // The role is a sufficient key because the set has removed repeats. A single one is shown
      // without a number, and roleName gets the count as well, so the name can depend on it.
      return (
        <span key={role}>
          <VampirRolePortrait role={role} size={20} />
          {count > 1 && `${count} `}
          {roleName(role, count)}
        </span>
      );
    })}
  </div>
);
