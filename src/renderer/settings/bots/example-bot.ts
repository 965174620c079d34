/** A whole bot in one file, for whoever writes their first. It runs outside of Korva, on Node.js alone. */
const TOKEN_PREFIX = 'krv_';
/** Stands where a token belongs. */
export const TOKEN_PLACEHOLDER = `${TOKEN_PREFIX}...`;

/**
 * The token goes right after the file name because the script reads it from process.argv[2]. Null
 * gives "node bot.mjs krv_...", which is how exampleBotScript calls this, once for the start
 * instructions in its comment and once for its usage message. A new file name or argument order
 * therefore reaches both texts from here, but the line in the script that reads process.argv has
 * to be changed along with it. The placeholder is built from TOKEN_PREFIX, the same constant the
 * script checks its token against, so the example keeps the form of a real token. The token is
 * inserted without quotes, so it must not contain spaces or shell characters.
 */
export const botRunCommand = (token: string | null): string => `node bot.mjs ${token ?? TOKEN_PLACEHOLDER}`;

/** The text of "bot.mjs", which talks to this server unless it is told another. */
export const exampleBotScript = (server: string): string => `\
// Komutlara yanıt veren bir Korva botu. Node.js 22 ya da üstü yeter; ek paket gerekmez.
//
// Başlatmak için bu dosyanın klasöründe (Komut İstemi, PowerShell, macOS ve Linux'ta aynı):
//   ${botRunCommand(null)}
//
// Jeton KORVA_BOT_TOKEN ortam değişkeninden de gelebilir. Onu bu dosyaya yazma: dosyayı alan herkes
// botu yönetebilir. Jeton başkasının eline geçerse: Kullanıcı ayarları → Botlarım → Jetonu yenile.

if (typeof WebSocket === 'undefined') {
  console.error(\`Bu bot için Node.js 22 ya da üstü gerekir; burada \${process.version} kurulu. Yenisi: https://nodejs.org\`);
  process.exit(1);
}

const SERVER = (process.env.KORVA_API || ${JSON.stringify(server)}).replace(/\\/+$/, '');
const TOKEN = (process.argv[2] || process.env.KORVA_BOT_TOKEN || '').trim();
const PREFIX = '!';

if (!TOKEN.startsWith('${TOKEN_PREFIX}')) {
  console.error('Jeton eksik ya da hatalı. Kullanım: ${botRunCommand(null)} (jeton Botlarım sayfasında, ${TOKEN_PREFIX} ile başlar).');
  process.exit(1);
}

// Yeni bir komut eklemek bir satır: ad, yardım metni ve yanıtı veren işlev.
const COMMANDS = {
  ping: ['Gecikmeyi ölçer', ({ message }) => \`🏓 Pong! \${Math.max(0, Date.now() - Date.parse(message.created_at))} ms\`],
  zar: ['Zar atar: !zar ya da !zar 20', ({ message, args }) => {
    const n = Math.min(1000, Math.max(2, parseInt(args[0], 10) || 6));
    return \`🎲 \${message.author.display_name}: **\${1 + Math.floor(Math.random() * n)}** (1–\${n})\`;
  }],
  sec: ['Seçim yapar: !sec pizza | döner', ({ args }) => {
    const options = args.join(' ').split('|').map((option) => option.trim()).filter(Boolean);
    if (options.length < 2) return 'Kullanım: \`!sec pizza | döner | lahmacun\`';
    return \`🤔 Seçimim: **\${options[Math.floor(Math.random() * options.length)]}**\`;
  }],
  yardim: ['Komut listesi', () => Object.entries(COMMANDS).map(([name, [help]]) => \`\\\`\${PREFIX}\${name}\\\` \${help}\`).join('\\n')],
};

const wait = (ms) => new Promise((resolve) => setTimeout(resolve, ms));

async function api(method, path, body, isRepeat = false) {
  const response = await fetch(SERVER + path, {
    method,
    headers: { Authorization: \`Bot \${TOKEN}\`, ...(body && { 'Content-Type': 'application/json' }) },
    body: body && JSON.stringify(body),
    signal: AbortSignal.timeout(15_000),
  });
  if (response.status === 429 && !isRepeat) {
    await wait(2000);
    return api(method, path, body, true);
  }
  const answer = await response.json().catch(() => null);
  if (!response.ok) throw new Error(\`\${response.status} \${answer?.message ?? response.statusText}\`);
  return answer;
}

let me;

async function onMessage(message) {
  const { author, content, channel_id } = message;
  if (!me || author.id === me.id || author.bot || !content?.startsWith(PREFIX)) return;
  const [word, ...args] = content.slice(PREFIX.length).trim().split(/\\s+/);
  const name = word.toLowerCase();
  if (!Object.hasOwn(COMMANDS, name)) return;
  try {
    const reply = await COMMANDS[name][1]({ message, args });
    await api('POST', \`/api/channels/\${channel_id}/messages\`, { content: reply.slice(0, 2000) });
  } catch (error) {
    console.error(\`!\${word} yanıtlanamadı: \${error.message}\`);
  }
}

// Nedenini WebSocket söylemez, fetch söyler.
async function checkCertificate() {
  const { cause } = await fetch(SERVER, { signal: AbortSignal.timeout(15_000) }).catch((error) => error);
  if (!/CERT|SIGNATURE/.test(cause?.code)) return;
  const { hostname, port } = new URL(SERVER);
  console.error(\`Node.js bu sunucunun sertifikasını tanımıyor (\${cause.code}). Evdeki bir sunucuysa bu dosyadaki SERVER adresini http://\${hostname}:\${(port || 4781) - 1} yap.\`);
  process.exit(1);
}

let retries = 0;

function connect() {
  const address = SERVER.replace(/^http/, 'ws') + '/api/gateway?token=' + encodeURIComponent(\`Bot \${TOKEN}\`);
  const socket = new WebSocket(address);
  let ping;
  socket.onopen = () => {
    retries = 0;
    ping = setInterval(() => socket.send(JSON.stringify({ t: 'ping', d: {} })), 25_000);
  };
  socket.onmessage = ({ data }) => {
    const { t, d } = JSON.parse(data);
    if (t === 'ready') {
      me = d.user;
      console.log(\`Bağlandı: \${me.display_name} (@\${me.username}), \${d.servers.length} sunucu\`);
      if (!d.servers.length) console.log('Bot henüz bir sunucuda değil: Botlarım → Sunucuya ekle.');
    } else if (t === 'message_create') void onMessage(d);
    else if (t === 'server_add') console.log(\`Sunucuya eklendi: \${d.name}\`);
    else if (t === 'server_remove') console.log(\`Sunucudan çıkarıldı (\${d.reason})\`);
  };
  let isOver = false;
  // Bağlantı hiç kurulamazsa yalnızca "error", koparsa "close" gelir; bazen ikisi de.
  socket.onerror = socket.onclose = async ({ code }) => {
    if (isOver) return;
    isOver = true;
    clearInterval(ping);
    if (code === 4001) {
      console.error('Jeton geçersiz: yenilendiyse ya da bot silindiyse yeni jetonla başlat.');
      process.exit(1);
    }
    if (!ping) await checkCertificate();
    const ms = Math.min(30_000, 1000 * 2 ** retries++);
    console.log(\`Bağlantı koptu, \${Math.round(ms / 1000)} sn sonra yeniden denenecek.\`);
    await wait(ms);
    connect();
  };
}

process.on('SIGINT', () => process.exit(0));
connect();
`;
