/*
 * Fills the common game lobby with what is special to batak: the team marks, three groups of
 * options and the rules. The chosen values are read from the state and not kept here; a change
 * goes out through act as a config operation. The rules are written from the same state, so the
 * lowest bid and the way to win follow the options.
 */
import type { BatakState } from '../../../../domain/games/batak.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { type Act, GameLobby, OptionToggleGroup } from '../../kit/index.ts';
import { TeamDot } from './teams.tsx';

/**
 * Places are listed as 0, 1, 3, 2: in rows of two this puts the partners 0 and 2 diagonally
 * opposite, and likewise 1 and 3. At least four players are needed.
 */
export function BatakLobby({ state, act }: { state: BatakState; act: Act }) {
  // The options hold a list of targets for each goal, for example 5, 10, 15 hands or 31, 51, 101
  // points, and the third group shows the list of the current goal. A new target is sent together
  // with its goal, since the number means nothing without it.
  const { teams, goal, target, options, min_bid, me } = state;
  // Somebody without a seat sees the options but can't change them. The comparison has to be with
  // null, because seat 0 is a real seat and falsy.
  const disabled = me.seat === null;
  return (
    <GameLobby
      state={state}
      act={act}
      title={translate('İHALELİ BATAK')}
      subtitle={
        teams ? translate('Eşli · karşılıklı oturanlar takım') : translate('4 kişi · herkes kendi için')
      }
      places={[0, 1, 3, 2]}
      mark={(seat) => teams && <TeamDot seat={seat} />}
      least={{ count: 4, text: translate('Dört oyuncu gerekiyor.') }}
      canFill
      options={
        <>
          <OptionToggleGroup
            label={translateWithContext('batak', 'Oyun')}
            value={teams}
            options={[
              { value: false, label: translate('Tekli') },
              { value: true, label: translate('Eşli') },
            ]}
            onChange={(value) => act({ op: 'config', teams: value })}
            disabled={disabled}
          />
          <OptionToggleGroup
            label={translateWithContext('batak', 'Bitiş')}
            value={goal}
            options={[
              { value: 'hands', label: translate('El sayısı') },
              { value: 'points', label: translate('Sayı') },
            ]}
            onChange={(value) => act({ op: 'config', goal: value })}
            disabled={disabled}
          />
          <OptionToggleGroup
            label={goal === 'hands' ? translateWithContext('count', 'El') : translate('Hedef')}
            value={target}
            options={options[goal].map((value) => ({ value, label: value }))}
            onChange={(value) => act({ op: 'config', goal, target: value })}
            disabled={disabled}
          />
        </>
      }
      rules={[
        translate(
          'İhalede sırayla daha yüksek sayı söylenir ya da pas denir; en az {n}. En yükseği söyleyen kozu seçer ve ilk eli açar.',
          { n: min_bid },
        ),
        translate(
          'Rengi izlemek, renk yoksa koz atmak zorunlu; yerdekini geçebiliyorsan geçmelisin. Koz kırılmadan kozla açılmaz.',
        ),
        translate(
          'İhaleyi tutturan aldığı el kadar yazar, tutturamayan ihale kadar düşer; diğerleri aldıkları el kadar yazar.',
        ),
        goal === 'hands'
          ? translate('{n} el sonunda en yüksek toplam kazanır.', { n: target })
          : translate('{n} sayıya ilk ulaşan kazanır.', { n: target }),
      ]}
    />
  );
}
