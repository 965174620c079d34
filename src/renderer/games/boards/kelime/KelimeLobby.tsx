/*
 * Fills the common game lobby with what is special to this game: its options, a coloured example
 * and the rules. The values shown come from the state, and a choice goes out as a 'config' act
 * with just the one field that changed, so a toggle moves only when a new state brings the new
 * value.
 */
import { KELIME_SEATS, type KelimeState } from '../../../../domain/games/kelime.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, GameLobby, OptionToggleGroup } from '../../kit/index.ts';
import { LetterTile } from './GuessGrid.tsx';

/**
 * One letter for each kind of mark, with two more absent ones, in step with the rule text that
 * explains K, A and the grey letters. The letters must differ, as they serve as React keys below.
 * `as const` keeps the numbers as literal types, which the tile's `mark` asks for.
 */
const EXAMPLE = [
  ['k', 2],
  ['a', 1],
  ['l', 0],
  ['e', 0],
  ['m', 0],
] as const;

/**
 * The places are numbered from 0 up to one less than the number of seats, and one seated player is
 * enough to begin.
 */
export function KelimeLobby({ state, act }: { state: KelimeState; act: Act }) {
  // Times are kept in seconds and shown in minutes: an option of 180 reads "3 dk", but 180 is what
  // is sent.
  const { mode, rounds_total, rounds_options, time, time_options, dict, me } = state;
  // Chooses the subtitle and whether a time can be set at all; the shared mode doesn't offer it.
  const isRace = mode === 'race';
  // Only those who sit at the table may change the options; others see them disabled. Compared
  // with null, since seat 0 is a seat like the rest.
  const disabled = me.seat === null;
  // The values are true booleans, so the choice goes into the act as it is.
  const onOff = [
    { value: true, label: translate('Açık') },
    { value: false, label: translate('Kapalı') },
  ];
  return (
    <GameLobby
      state={state}
      act={act}
      className="hunt"
      title={translate('KELİME AVI')}
      subtitle={
        isRace
          ? translate('Herkes aynı sözcüğü aynı anda çözer; az tahminle ve hızlı çözen kazanır.')
          : translate('Tek tablo: sırayla birlikte çözersiniz.')
      }
      places={[...Array(KELIME_SEATS).keys()]}
      columns={3}
      least={{ count: 1, text: translate('Masaya otur; tek başına da oynanır.') }}
      options={
        <>
          <OptionToggleGroup
            label={translate('Kip')}
            value={mode}
            options={[
              { value: 'race', label: translate('Yarış') },
              { value: 'coop', label: translate('Sırayla') },
            ]}
            disabled={disabled}
            onChange={(value) => act({ op: 'config', mode: value })}
          />
          <OptionToggleGroup
            label={translate('Tur')}
            value={rounds_total}
            options={rounds_options.map((value) => ({ value, label: value }))}
            disabled={disabled}
            onChange={(rounds) => act({ op: 'config', rounds })}
          />
          {isRace && (
            <OptionToggleGroup
              label={translate('Süre')}
              value={time}
              options={time_options.map((value) => ({
                value,
                label: translate('{n} dk', { n: value / 60 }),
              }))}
              disabled={disabled}
              onChange={(seconds) => act({ op: 'config', time: seconds })}
            />
          )}
          <OptionToggleGroup
            label={translate('Sözlük denetimi')}
            value={dict}
            options={onOff}
            disabled={disabled}
            onChange={(value) => act({ op: 'config', dict: value })}
          />
        </>
      }
      about={
        <div className="example">
          {EXAMPLE.map(([letter, mark]) => (
            <LetterTile key={letter} letter={letter} mark={mark} />
          ))}
        </div>
      }
      rules={[
        translate('5 harfli Türkçe sözcüğü 6 tahminde bul. Her tahmin geçerli bir sözcük olmalı.'),
        translate(
          'K yeşil: harf sözcükte ve doğru yerde. A sarı: sözcükte var, başka yerde. Gri harfler sözcükte yok.',
        ),
        translate(
          'Yarış: 1. tahminde 6 puan … 6. tahminde 1; ilk çözen +2. Sırayla: grup 6 hakta bulmaya çalışır.',
        ),
      ]}
    />
  );
}
