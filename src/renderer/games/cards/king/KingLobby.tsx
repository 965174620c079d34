/*
 * Fills the shared game lobby with what is particular to king: four players needed, the list of
 * contracts and the rules.
 */
import { KING_CONTRACTS, type KingState } from '../../../../domain/games/king.ts';
import { translate } from '../../../core/translate.ts';
import { type Act, GameLobby } from '../../kit/index.ts';
import { ContractChip, contractName, contractScoreText } from './contracts.tsx';

/**
 * The contract list is built from KING_CONTRACTS with the same chips, names and score texts as the
 * table, so the two cannot drift apart. The rule texts are written out by hand, however, and must
 * be adapted when limits or scores change. `places` names the last two seats in swapped order.
 */
export const KingLobby = ({ state, act }: { state: KingState; act: Act }) => (
  <GameLobby
    state={state}
    act={act}
    title={translate('KING')}
    subtitle={translate('4 kişi · 20 el · en yüksek toplam kazanır')}
    places={[0, 1, 3, 2]}
    least={{ count: 4, text: translate('Dört oyuncu gerekiyor.') }}
    canFill
    about={
      <ul className="king-games">
        {KING_CONTRACTS.map((game) => (
          <li key={game}>
            <ContractChip g={game} size={22} />
            <b>{contractName(game)}</b>
            <small>{contractScoreText(game)}</small>
          </li>
        ))}
      </ul>
    }
    rules={[
      translate(
        'Her el sırası gelen elini görüp oyunu seçer ve ilk eli açar. Herkes 2 koz, 3 ceza seçer; her ceza en çok iki kez oynanır.',
      ),
      translate(
        'Rengi izlemek zorunlu; kozda renk yoksa koz atılır. Kupa almaz ve rıfkıda kupa kırılmadan kupayla açılmaz.',
      ),
      translate(
        'Rıfkıda renk yoksa kupa papazı atılmak zorunda. Ceza kartlarının hepsi alınınca el erken biter.',
      ),
    ]}
  />
);
