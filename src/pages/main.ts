/*
 * Imported first, so that it runs before the page's modules.
 */
import './boot/olderBrowsers.ts';
import { startPage } from './boot/startPage.tsx';

const host = document.getElementById('root');
if (host) void startPage(host);
