/*
 * Fills the shared lobby with poker's texts and settings. Toggles hold no state of their own here:
 * they show what the game state says, and a change is sent as a config operation, to be seen once
 * a new state arrives. Mode decides much of the rest, namely the subtitle, the rebuy option, the
 * wallet and the last rule.
 */
import { Wallet } from 'lucide-react';
import type { PokerState } from '../../../../domain/games/poker.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, formatNumber, GameLobby, OptionToggleGroup } from '../../kit/index.ts';

export function PokerLobby({ state, act }: { state: PokerState; act: Act }) {
  // A viewer without a seat gets no options. Blinds are chosen and sent by the big blind alone, so
  // the pairs in blind_options need distinct big blinds: a pair of 5 and 10 is labelled 5/10 and
  // sent as 10.
  const { mode, blinds, blind_options, rebuy, max_rebuys, start_chips, me } = state;
  // Free tables hide the rebuy toggle and show the wallet instead. That is tested by type and not
  // by truth, so an empty wallet still shows 0.
  const isFree = mode === 'free';
  return (
    <GameLobby
      state={state}
      act={act}
      title={translate('TEXAS HOLD’EM')}
      subtitle={
        isFree
          ? translate('2–8 kişi · kalıcı cüzdanla serbest masa')
          : translate('2–8 kişi · fişi kalan son oyuncu kazanır')
      }
      columns={4}
      least={{ count: 2, text: translate('En az iki oyuncu gerekiyor.') }}
      options={
        me.seat !== null && (
          <>
            <OptionToggleGroup
              label={translate('Körler')}
              value={blinds.big}
              options={blind_options.map(([small, big]) => ({ value: big, label: `${small}/${big}` }))}
              onChange={(big) => act({ op: 'config', blinds: big })}
            />
            <OptionToggleGroup
              label={translate('Masa')}
              value={mode}
              options={[
                { value: 'match', label: translate('Maç') },
                { value: 'free', label: translate('Serbest') },
              ]}
              onChange={(value) => act({ op: 'config', mode: value })}
            />
            {!isFree && (
              <OptionToggleGroup
                label={translate('Yeniden alım')}
                value={rebuy}
                options={[
                  { value: false, label: translate('Kapalı') },
                  { value: true, label: translate('{n} kez', { n: max_rebuys }) },
                ]}
                onChange={(value) => act({ op: 'config', rebuy: value })}
              />
            )}
          </>
        )
      }
      about={
        isFree &&
        typeof me.wallet === 'number' && (
          <span className="pill gold wallet">
            <Wallet size={12} aria-hidden />
            {translate('Cüzdanın: {n}', { n: formatNumber(me.wallet) })}
          </span>
        )
      }
      rules={[
        translate('Herkese iki kapalı kart; ortaya beş açık kart gelir. Yedi karttan en iyi beşli kazanır.'),
        translate(
          'Sırası gelen pas der, kontrol eder, görür ya da artırır. Fişi yetmeyen all-in olur; yan pot açılır.',
        ),
        isFree
          ? translate('Serbest masada fişler kalıcı cüzdanındır; her elin sonucu cüzdana yazılır.')
          : translate('Maçta herkes {n} fişle başlar; fişler yalnızca bu masada geçerli.', {
              n: formatNumber(start_chips),
            }),
      ]}
    />
  );
}
