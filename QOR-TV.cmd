@echo off
title QOR-TV
cd /d "%~dp0"
if not exist tools\start.mjs (
  echo Unpack the whole archive first, then start QOR-TV from the unpacked folder.
  pause
  exit /b 1
)
node -e "process.exit(process.versions.node.split('.')[0] < 20 ? 1 : 0)" >nul 2>nul
if errorlevel 1 (
  echo QOR-TV needs Node.js 20 or newer: install it from https://nodejs.org, then start QOR-TV again.
  pause
  exit /b 1
)
node tools\start.mjs %*
if not "%errorlevel%"=="0" pause
