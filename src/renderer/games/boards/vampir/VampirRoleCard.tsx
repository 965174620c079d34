/*
 * Shows the player's own role with its goal, or a blank cover in its place. The choice to cover it
 * is read from local storage when the card first appears and written back at each toggle, so it
 * outlasts the card. The helper that finds the other vampires is shared with the overlay that
 * reveals the roles.
 */
import { Eye, EyeOff, VenetianMask } from 'lucide-react';
import { useState } from 'react';
import type { VampirRole, VampirState } from '../../../../domain/games/vampir.ts';
import { readLocalText, writeLocalText } from '../../../core/stores/local-data.ts';
import { translate, translateWithContext } from '../../../core/translate.ts';
import { IconButton } from '../../../shell/kit/index.ts';
import { RoleName } from './names.tsx';
import { VAMPIR_ROLES } from './roles.ts';
import { VampirRolePortrait } from './VampirRolePortrait.tsx';

const HIDE_KEY = 'korva.vampir.hideRole';

/** The other vampires, for one of them. */
export const fellowsOf = ({ seats, me }: VampirState) =>
  me.role === 'vampir' ? seats.filter((seat, index) => seat?.role === 'vampir' && index !== me.seat) : [];

/** My role. It can be covered while others see my screen. */
export function VampirRoleCard({ s, role }: { s: VampirState; role: VampirRole }) {
  // Covered only if the stored text is '1'; a missing or different value shows the role.
  const [isHidden, setHidden] = useState(() => readLocalText(HIDE_KEY) === '1');
  const toggle = () => {
    setHidden(!isHidden);
    writeLocalText(HIDE_KEY, isHidden ? '0' : '1');
  };
  const fellows = fellowsOf(s).length;
  const goal = translate(VAMPIR_ROLES[role].goal);
  // While covered, the portrait, name, number of friends and goal are not rendered at all, so not
  // even the goal's tooltip can give the role away.
  return (
    <div data-below className="card role-card">
      {isHidden ? (
        <span className="covered">
          <VenetianMask size={20} aria-hidden />
        </span>
      ) : (
        <VampirRolePortrait role={role} />
      )}
      <div>
        <small>{translate('Rolün')}</small>
        {isHidden ? (
          <p>{translateWithContext('rol', 'Gizli')}</p>
        ) : (
          <>
            <p>
              <RoleName role={role} />
              {fellows > 0 && ` · ${translate('{n} arkadaşın var', { n: fellows })}`}
            </p>
            <small className="goal" title={goal}>
              {goal}
            </small>
          </>
        )}
      </div>
      <IconButton
        label={isHidden ? translate('Rolümü göster') : translate('Rolümü gizle (yayın açıkken)')}
        onClick={toggle}
      >
        {isHidden ? <Eye size={18} aria-hidden /> : <EyeOff size={18} aria-hidden />}
      </IconButton>
    </div>
  );
}
