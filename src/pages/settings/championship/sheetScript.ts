/** The small web app that a league puts into its spreadsheet: what QOR-TV reads there and writes. */
export const sheetScript = String.raw`// The link between this spreadsheet and QOR-TV.
//
// 1. In the spreadsheet: Extensions > Apps Script. Put this text in place of what is there.
// 2. Write a password of your own between the quotes of TOKEN, and the same one into QOR-TV.
// 3. Deploy > New deployment > Web app. Execute as: me. Access: anyone. Copy its address, which ends in /exec.
//
// Tabs, each with a line of headings:
//   Roster     custId, car, driver, team
//   Results    roundKey, round, date, custId, car, driver, team, finish, start, led, fl, dnf, dsq, points, multiplier;
//              class, laps, dns (added where a race has them)
//   Points     position, points       (position: 1, 2, 3 ... or dnf, pole, fl, mostlapsled, leadalap, tail, drop)
//   Settings   name, value            (name, qualifyTop, qualifiesFrom)
//   Schedule   round, date, name, completed, trackId
// Several championships in one spreadsheet: a word in front of each tab, as in "GT3 Roster", "GT3 Results".

var TOKEN = '';

var RESULTS = ['roundKey', 'round', 'date', 'custId', 'car', 'driver', 'team', 'finish', 'start', 'led', 'fl', 'dnf', 'dsq', 'points', 'multiplier'];
var MORE = { 'class': 'carClass', laps: 'laps', dns: 'dns' };
var ROSTER = ['custId', 'car', 'driver', 'team'];
var NAMES = {
  custid: ['custid', 'customerid', 'iracingid', 'memberid', 'id'],
  car: ['car', 'carnumber', 'number', 'no', '#'],
  driver: ['driver', 'drivername', 'name'],
  finish: ['finish', 'finishpos', 'pos', 'position'],
  start: ['start', 'startpos', 'grid'],
  led: ['led', 'lapsled'],
  fl: ['fl', 'fastestlap']
};

function doGet(event) {
  return answer(event.parameter);
}

function doPost(event) {
  return answer(JSON.parse(event.postData.contents));
}

function answer(request) {
  var result;
  try {
    result = TOKEN && request.token === TOKEN ? act(request) : { ok: false, error: 'unauthorized' };
  } catch (error) {
    result = { ok: false, error: String(error) };
  }
  return ContentService.createTextOutput(JSON.stringify(result)).setMimeType(ContentService.MimeType.JSON);
}

function act(request) {
  var prefix = request.sheet || '';
  switch (request.action) {
    case 'snapshot': return { ok: true, snapshot: snapshot(prefix) };
    case 'list': return { ok: true, championships: championships() };
    case 'schedule': return { ok: true, schedule: schedule() };
    case 'table': return { ok: true, table: table(request.tab) };
    case 'roster': return roster(prefix);
    case 'appendResults': return locked(function () { return appendResults(prefix, request.round); });
    case 'upsertRoster': return locked(function () { return upsertRoster(prefix, request); });
  }
  return { ok: false, error: 'unknown action' };
}

function locked(write) {
  var lock = LockService.getScriptLock();
  lock.waitLock(10000);
  try {
    return write();
  } finally {
    SpreadsheetApp.flush();
    lock.releaseLock();
  }
}

function tabOf(prefix, name) {
  return SpreadsheetApp.getActiveSpreadsheet().getSheetByName(prefix ? prefix + ' ' + name : name);
}

function plain(heading) {
  return String(heading).toLowerCase().replace(/[\s_-]/g, '');
}

function columnOf(headings, name) {
  var names = NAMES[plain(name)] || [plain(name)];
  for (var i = 0; i < headings.length; i++) if (names.indexOf(plain(headings[i])) >= 0) return i;
  return -1;
}

// A text stays a text: a name may begin with a sign of a formula, car 07 is not car 7, and 5-1 is no date.
function written(value) {
  return typeof value === 'string' && /^([=+\-@]|0\d+$|\d+[-/]\d+$)/.test(value) ? "'" + value : value === null ? '' : value;
}

// Dates and times as texts. Sheets keep a lap time as a time on a day of 1899.
function valuesOf(sheet) {
  var range = sheet.getDataRange();
  var shown;
  return range.getValues().map(function (cells, row) {
    return cells.map(function (value, column) {
      if (!(value instanceof Date)) return value;
      if (value.getFullYear() > 1899) return Utilities.formatDate(value, Session.getScriptTimeZone(), 'yyyy-MM-dd');
      shown = shown || range.getDisplayValues();
      return shown[row][column];
    });
  });
}

// The lines of a tab that say something: get(heading) gives a cell, row is its line in the sheet.
function linesOf(sheet) {
  if (!sheet) return [];
  var values = valuesOf(sheet);
  var headings = values[0] || [];
  var lines = [];
  values.slice(1).forEach(function (cells, index) {
    if (cells.join('').trim() === '') return;
    lines.push({
      row: index + 2,
      get: function (name) {
        var column = columnOf(headings, name);
        return column < 0 ? '' : cells[column];
      }
    });
  });
  return lines;
}

function isYes(value) {
  return ['true', 'yes', 'x', '1', 'dnf', 'dsq', 'dns', 'done'].indexOf(String(value).trim().toLowerCase()) >= 0;
}

function settings(prefix) {
  var found = {};
  linesOf(tabOf(prefix, 'Settings')).forEach(function (line) {
    found[plain(line.get('name'))] = String(line.get('value'));
  });
  return { name: found.name, qualifyTop: found.qualifytop, qualifiesFrom: found.qualifiesfrom };
}

function snapshot(prefix) {
  return {
    name: SpreadsheetApp.getActiveSpreadsheet().getName(),
    settings: settings(prefix),
    roster: linesOf(tabOf(prefix, 'Roster')).map(function (line) {
      return { custId: Number(line.get('custId')) || 0, carNumber: String(line.get('car')), driver: String(line.get('driver')), team: String(line.get('team')) };
    }),
    points: linesOf(tabOf(prefix, 'Points')).map(function (line) {
      return { position: String(line.get('position')), points: Number(line.get('points')) || 0 };
    }),
    results: linesOf(tabOf(prefix, 'Results')).map(function (line) {
      var points = line.get('points');
      return {
        roundKey: String(line.get('roundKey')) || undefined,
        round: String(line.get('round')) || undefined,
        date: String(line.get('date')),
        custId: Number(line.get('custId')) || 0,
        carNumber: String(line.get('car')),
        driver: String(line.get('driver')),
        team: String(line.get('team')),
        finishPos: Number(line.get('finish')) || 0,
        startPos: Number(line.get('start')) || 0,
        lapsLed: Number(line.get('led')) || 0,
        fastestLap: isYes(line.get('fl')),
        dnf: isYes(line.get('dnf')),
        dsq: isYes(line.get('dsq')),
        carClass: String(line.get('class')) || undefined,
        laps: Number(line.get('laps')) || undefined,
        dns: isYes(line.get('dns')),
        points: points === '' ? undefined : Number(points),
        multiplier: Number(line.get('multiplier')) || undefined
      };
    })
  };
}

function championships() {
  return SpreadsheetApp.getActiveSpreadsheet().getSheets().reduce(function (found, sheet) {
    var match = /^(?:(.+) )?Roster$/.exec(sheet.getName());
    if (!match) return found;
    var prefix = match[1] || '';
    var own = settings(prefix);
    return found.concat({ name: own.name || prefix || SpreadsheetApp.getActiveSpreadsheet().getName(), prefix: prefix, qualifiesFrom: own.qualifiesFrom || '' });
  }, []);
}

function schedule() {
  var sheet = tabOf('', 'Schedule');
  return {
    present: sheet !== null,
    rounds: linesOf(sheet).map(function (line) {
      return { round: Number(line.get('round')) || 0, date: String(line.get('date')), name: String(line.get('name')), completed: isYes(line.get('completed')), trackId: line.get('trackId') };
    })
  };
}

function table(name) {
  var sheet = tabOf('', name);
  if (!sheet) return { headers: [], rows: [] };
  var values = valuesOf(sheet);
  return { headers: (values[0] || []).map(String), rows: values.slice(1) };
}

function appendResults(prefix, round) {
  var sheet = tabOf(prefix, 'Results');
  if (!sheet) {
    sheet = SpreadsheetApp.getActiveSpreadsheet().insertSheet(prefix ? prefix + ' Results' : 'Results');
    sheet.appendRow(RESULTS);
  }
  // The same finish may be sent twice.
  if (linesOf(sheet).some(function (line) { return String(line.get('roundKey')) === String(round.key); })) return { ok: true, appended: 0 };
  var headings = sheet.getRange(1, 1, 1, sheet.getLastColumn()).getValues()[0];
  Object.keys(MORE).forEach(function (name) {
    var isKnown = columnOf(headings, name) >= 0 || !round.rows.some(function (row) { return row[MORE[name]]; });
    if (!isKnown) sheet.getRange(1, headings.push(name)).setValue(name);
  });
  var rows = round.rows.map(function (row) {
    var cells = headings.map(function () { return ''; });
    var values = [round.key, round.label, round.date, row.custId || '', row.carNumber, row.driver, row.team, row.finishPos, row.startPos, row.lapsLed, row.fastestLap ? 'x' : '', row.dnf ? 'x' : '', row.dsq ? 'x' : '', row.points, ''];
    RESULTS.forEach(function (name, index) {
      var column = columnOf(headings, name);
      if (column >= 0) cells[column] = written(values[index]);
    });
    Object.keys(MORE).forEach(function (name) {
      var value = row[MORE[name]];
      var column = columnOf(headings, name);
      if (column >= 0 && value) cells[column] = written(value === true ? 'x' : value);
    });
    return cells;
  });
  if (rows.length) sheet.getRange(sheet.getLastRow() + 1, 1, rows.length, headings.length).setValues(rows);
  return { ok: true, appended: rows.length };
}

function roster(prefix) {
  var sheet = tabOf(prefix, 'Roster');
  if (!sheet) return { ok: false, error: 'no Roster tab' };
  var values = sheet.getDataRange().getValues();
  var columns = {};
  ROSTER.forEach(function (name) {
    var column = columnOf(values[0] || [], name);
    if (column >= 0) columns[name] = sheet.getRange(1, column + 1).getA1Notation().replace(/\d/g, '');
  });
  var digest = Utilities.computeDigest(Utilities.DigestAlgorithm.MD5, JSON.stringify(values), Utilities.Charset.UTF_8);
  return {
    ok: true,
    tab: sheet.getName(),
    columns: columns,
    fingerprint: Utilities.base64Encode(digest),
    rows: linesOf(sheet).map(function (line) {
      return { row: line.row, custId: line.get('custId'), car: String(line.get('car')), driver: String(line.get('driver')), team: String(line.get('team')) };
    })
  };
}

function upsertRoster(prefix, request) {
  var now = roster(prefix);
  if (!now.ok) return now;
  if (now.fingerprint !== request.expect) return { ok: false, error: 'stale' };
  var sheet = tabOf(prefix, 'Roster');
  var headings = sheet.getRange(1, 1, 1, sheet.getLastColumn()).getValues()[0];
  var skipped = [];
  var updated = request.updates.filter(function (change) {
    var column = columnOf(headings, change.field);
    if (column < 0) skipped.push(change.custId);
    else sheet.getRange(change.row, column + 1).setValue(written(change.value));
    return column >= 0;
  }).length;
  request.adds.forEach(function (driver) {
    var cells = headings.map(function () { return ''; });
    ROSTER.forEach(function (name) {
      var column = columnOf(headings, name);
      if (column >= 0) cells[column] = written(driver[name]);
    });
    sheet.getRange(sheet.getLastRow() + 1, 1, 1, cells.length).setValues([cells]);
  });
  return { ok: true, added: request.adds.length, updated: updated, skipped: skipped };
}
`;
