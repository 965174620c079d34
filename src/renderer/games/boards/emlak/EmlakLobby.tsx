/*
 * Draws the waiting room before a game. A seated player gets a row of option toggles, and each
 * change goes out through act as a config message that carries just the one field that changed.
 * Nothing is kept locally: the toggles show what s holds, so a choice appears once a new state
 * arrives with it. Somebody without a seat still sees the picture, title and rules, but no
 * options.
 */
import type { EmlakState } from '../../../../domain/games/emlak.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { type Act, GameLobby, OptionToggleGroup } from '../../kit/index.ts';
import { EmlakPreview } from './EmlakPreview.tsx';
import { formatLira } from './names.ts';

export function EmlakLobby({ s, act }: { s: EmlakState; act: Act }) {
  // A limit of 0 stands for no time limit: the subtitle then promises the win to the last one
  // left, and the duration toggle labels it as unlimited because 0 is falsy. With 20 both texts
  // name 20 minutes.
  const { map, limit, start_cash, auction_on, pot_on, me } = s;
  // Shared by the auction and pot toggles. The state spells these fields auction_on and pot_on
  // while the config message wants auction and pot, so the names must not be mixed up.
  const onOrOff = [
    { value: true, label: translateWithContext('oyun', 'Açık') },
    { value: false, label: translate('Kapalı') },
  ];
  // Seat 0 is a real seat, so the options depend on me.seat being other than null and not on its
  // truth.
  return (
    <GameLobby
      state={s}
      act={act}
      art={<EmlakPreview />}
      title={translate('EMLAK KRALI')}
      subtitle={
        limit > 0
          ? translate('2–6 kişi · {n} dakikada en zengin olan kazanır', { n: limit })
          : translate('2–6 kişi · son kalan kazanır')
      }
      columns={3}
      least={{ count: 2, text: translate('En az iki oyuncu gerekiyor.') }}
      options={
        me.seat !== null && (
          <>
            <OptionToggleGroup
              label={translate('Harita')}
              value={map}
              options={[
                { value: 'tr', label: translate('Türkiye') },
                { value: 'world', label: translate('Dünya') },
              ]}
              onChange={(value) => act({ op: 'config', map: value })}
            />
            <OptionToggleGroup
              label={translate('Süre')}
              value={limit}
              options={[20, 40, 60, 0].map((value) => ({
                value,
                label: value ? translate('{n} dk', { n: value }) : translate('Sınırsız'),
              }))}
              onChange={(value) => act({ op: 'config', limit: value })}
            />
            <OptionToggleGroup
              label={translate('Başlangıç parası')}
              value={start_cash}
              options={[1000, 1500, 2000].map((value) => ({ value, label: formatLira(value) }))}
              onChange={(value) => act({ op: 'config', start_cash: value })}
            />
            <OptionToggleGroup
              label={translate('Açık artırma')}
              value={auction_on}
              options={onOrOff}
              onChange={(value) => act({ op: 'config', auction: value })}
            />
            <OptionToggleGroup
              label={translate('Festival kasası')}
              value={pot_on}
              options={onOrOff}
              onChange={(value) => act({ op: 'config', pot: value })}
            />
          </>
        )
      }
      rules={[
        translate('Zar at, ilerle; sahipsiz şehri satın al, almazsan açık artırmaya çıkar.'),
        translate('Rengin hepsini topla, ev ve otel dik; rakiplerin kirayla erisin.'),
        translate('Festival’de bir şehrinin kirasını ikiye katla, Seyahat’te istediğin kareye uç.'),
        translate('Takas teklif et, pazarlık yap. Süre bitince en zengin olan kazanır.'),
      ]}
    />
  );
}
