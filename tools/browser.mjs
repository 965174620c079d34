// Makes sure a browser for the tests is there; installs one only when none is found.
import { execFileSync } from 'node:child_process';
import { existsSync } from 'node:fs';
import path from 'node:path';

const names = ['chromium-headless-shell', 'chromium', 'google-chrome', 'chrome'];

/** The first of the named programs on PATH, or undefined. */
export function onPath(...candidates) {
  const folders = (process.env.PATH ?? '').split(path.delimiter);
  return candidates
    .flatMap((name) => folders.map((folder) => path.join(folder, name)))
    .find((file) => existsSync(file));
}

/** The browser that the tests use; undefined leaves the choice to Playwright's own. */
export const browserPath = () => onPath(...names);

/** What the tests in other browsers need, with its Debian package. Without it they are skipped. */
const others = { 'firefox-esr': 'firefox-esr', WebKitWebDriver: 'webkit2gtk-driver', Xvfb: 'xvfb' };
const missingOthers = () => Object.keys(others).filter((name) => !onPath(name));

if (process.argv[1] === import.meta.filename) {
  if (process.getuid?.() === 0 && existsSync('/usr/bin/apt-get')) {
    install([
      // The desktop program's tests need the whole browser, the others its headless form.
      !onPath('chromium-headless-shell') && 'chromium-headless-shell',
      !onPath('chromium') && 'chromium',
      !existsSync('/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf') && 'fonts-noto-color-emoji',
    ]);
    try {
      install(missingOthers().map((name) => others[name]));
    } catch {
      // Said below.
    }
  } else if (!browserPath()) {
    execFileSync('npx', ['playwright', 'install', 'chromium'], { stdio: 'inherit', shell: true });
  }
  if (missingOthers().length) {
    console.log(`Not on this computer: ${missingOthers().join(', ')}. The tests that need it are skipped.`);
  }
}

function install(packages) {
  const names = packages.filter(Boolean);
  if (!names.length) return;
  const apt = (...args) => execFileSync('apt-get', args, { stdio: ['ignore', 'ignore', 'inherit'] });
  apt('update');
  apt('install', '-y', '--no-install-recommends', ...names);
}
