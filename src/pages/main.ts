import './core/boot/olderBrowsers.ts';
import { startPage } from './core/boot/startPage.tsx';

const host = document.getElementById('root');
if (host) void startPage(host);
