/*
 * Builds ledger files in the older formats, as input for the tests of opening and migrating.
 * `writeOldLedger` picks one of two builders: the first layout has a single table, while later
 * formats share one set of tables whose columns depend on the version. From format 4 on, rows of a
 * bank are added, and they are brought to the state of format 7 where the version asks for it.
 * Tests rely on the exact ids, names and amounts written here, so changing a row means changing
 * their expected lines.
 */
import Database from 'better-sqlite3'

/** The formats that changed something in a file; 0 is the first layout, whose rows named their category in words. */
export const oldVersions = [0, 2, 4, 6, 8, 9]

/** Writes a ledger as the application of that time left it, with `rows` plain transactions beside the telling ones. */
export function writeOldLedger(file: string, version: number, rows = 0) {
  // Expects a path without a ledger: the tables are created without `IF NOT EXISTS`, so a second
  // run on the same file fails.
  const db = new Database(file)
  db.pragma('journal_mode = WAL')
  // `better-sqlite3` starts with foreign keys on. This has to stand before the transaction,
  // because SQLite ignores the setting inside one.
  db.pragma('foreign_keys = OFF')
  // One transaction leaves either a whole ledger or an empty one, and spares a write to disk for
  // each of the plain rows.
  db.transaction(() => {
    if (version === 0) writeFirstLayout(db, rows)
    else writeTables(db, version, rows)
    // Part of the transaction as well, so the number can't stand without its tables. For the first
    // layout it is 0, which a new, empty SQLite file also has; only the table tells the two apart.
    db.pragma(`user_version = ${version}`)
  })()
  // Closing the last connection moves the write-ahead log into the main file, so callers can read
  // or copy that one file.
  db.close()
}

function writeFirstLayout(db: Database.Database, rows: number) {
  // The fingerprint isn't unique in this layout, which is what lets `a` stand twice. The other
  // telling rows are two equal ones without a fingerprint, a category nobody knows, and one with
  // neither merchant nor category.
  db.exec(`
    CREATE TABLE transactions (
      id INTEGER PRIMARY KEY, date TEXT NOT NULL, merchant TEXT, amount REAL NOT NULL, category TEXT,
      account TEXT NOT NULL, fingerprint TEXT
    );
    CREATE INDEX idx_txn_date ON transactions(date);
    INSERT INTO transactions (date, merchant, amount, category, account, fingerprint) VALUES
      ('2023-01-01', 'TRATTORIA', -20.5, 'Dining', 'Checking', 'a'),
      ('2023-01-02', 'PAY', 2000, 'Income', 'Checking', 'b'),
      ('2023-01-03', 'TO SAVINGS', -100, 'Transfers', 'Checking', 'c'),
      ('2023-01-04', 'VET', -60, 'Vet bills', 'Checking', 'd'),
      ('2023-01-05', 'DENTIST', -80, 'Dental', 'Checking', NULL),
      ('2023-01-05', 'DENTIST', -80, 'Dental', 'Checking', NULL),
      ('2023-01-06', NULL, -1, NULL, 'Checking', 'e'),
      ('2023-01-01', 'TRATTORIA AGAIN', -20.5, 'Dining', 'Checking', 'a');
  `)
  // Each plain row gets a fingerprint of its own, so none is taken for a repeat when the file is
  // migrated.
  const insert = db.prepare(`
    INSERT INTO transactions (date, merchant, amount, category, account, fingerprint)
    VALUES (?, ?, ?, 'Groceries', 'Checking', ?)
  `)
  for (let row = 0; row < rows; row += 1) insert.run(dayOf(row), `MARKET ${row}`, -row / 100, `plain ${row}`)
}

function writeTables(db: Database.Database, version: number, rows: number) {
  // Gives the columns with a comma in front, or nothing when the format is older. `since(4,
  // 'source_ref TEXT')` is empty for version 2 and `, source_ref TEXT` for version 6. The comma
  // leads so that the list stays valid when the text is empty, which is why these calls stand at
  // the end of a table.
  const since = (first: number, columns: string) => (version >= first ? `, ${columns}` : '')
  // The inserts name only columns that every version here has, so they work for each format. Group
  // 1 has a catch-all category, 2, while group 4 has none. The rules cover a name with a category,
  // a name alone, a category alone, and a name with a tag. Transaction 5 is a part of the hidden
  // transaction 4.
  db.exec(`
    CREATE TABLE categories (
      id INTEGER PRIMARY KEY, name TEXT NOT NULL, parent_id INTEGER REFERENCES categories(id),
      color TEXT NOT NULL DEFAULT '#6B7280', icon TEXT, is_system INTEGER NOT NULL DEFAULT 0,
      sort_order INTEGER NOT NULL DEFAULT 0, is_archived INTEGER NOT NULL DEFAULT 0,
      exclude_from_budget INTEGER NOT NULL DEFAULT 0, treat_as_income INTEGER NOT NULL DEFAULT 0,
      UNIQUE(name, parent_id)
    );
    CREATE TABLE transactions (
      id INTEGER PRIMARY KEY, date TEXT NOT NULL, name TEXT NOT NULL, merchant TEXT, amount REAL NOT NULL,
      category_id INTEGER REFERENCES categories(id), account TEXT NOT NULL, type TEXT NOT NULL DEFAULT 'expense',
      notes TEXT, tags TEXT, pending INTEGER NOT NULL DEFAULT 0, is_deleted INTEGER NOT NULL DEFAULT 0,
      is_internal INTEGER NOT NULL DEFAULT 0, transfer_group_id TEXT, is_split_parent INTEGER NOT NULL DEFAULT 0,
      parent_transaction_id INTEGER REFERENCES transactions(id), needs_review INTEGER NOT NULL DEFAULT 0,
      source TEXT NOT NULL DEFAULT 'csv', fingerprint TEXT UNIQUE,
      created_at TEXT NOT NULL DEFAULT (datetime('now'))
      ${since(4, 'source_ref TEXT')}
      ${since(8, 'merchant_key TEXT, key_source TEXT, merchant_raw TEXT, merchant_entity TEXT')}
      ${since(8, 'rule_id INTEGER, rename_rule_id INTEGER')}
    );
    CREATE INDEX idx_txn_date ON transactions(date);
    CREATE TABLE accounts (
      name TEXT PRIMARY KEY, kind TEXT NOT NULL, balance REAL NOT NULL DEFAULT 0, as_of TEXT NOT NULL
      ${since(3, 'credit_limit REAL, is_active INTEGER NOT NULL DEFAULT 1, has_balance INTEGER NOT NULL DEFAULT 1')}
    );
    CREATE TABLE rules (
      id INTEGER PRIMARY KEY, rule_name TEXT NOT NULL, merchant_pattern TEXT, description_pattern TEXT,
      category_id INTEGER REFERENCES categories(id), min_amount REAL, max_amount REAL,
      priority INTEGER NOT NULL DEFAULT 0, is_active INTEGER NOT NULL DEFAULT 1,
      source TEXT NOT NULL DEFAULT 'manual', rename_merchant_to TEXT, add_tags TEXT,
      set_hidden INTEGER NOT NULL DEFAULT 0, created_at TEXT NOT NULL DEFAULT (datetime('now'))
      ${since(8, 'conditions TEXT, normaliser_version INTEGER, sample_raw TEXT')}
      ${since(9, "stage TEXT NOT NULL DEFAULT 'categorise'")}
    );

    INSERT INTO categories (id, name, parent_id, is_system) VALUES
      (1, 'Food & Dining', NULL, 1), (2, 'other food & dining', 1, 1), (3, 'Groceries', 1, 1),
      (4, 'Pets', NULL, 0), (5, 'Food', 4, 0);
    INSERT INTO accounts (name, kind, balance, as_of) VALUES
      ('Checking', 'checking', 12.5, '2024-01-01'), ('Old savings', 'savings', 0, '2024-01-01');
    INSERT INTO rules (id, rule_name, merchant_pattern, category_id, rename_merchant_to, add_tags, set_hidden) VALUES
      (1, 'both', 'corner', 3, 'Corner shop', NULL, 0), (2, 'only a name', 'mkt', NULL, 'Market', NULL, 0),
      (3, 'only a category', 'food', 1, NULL, NULL, 0), (4, 'name and tag', 'tea', NULL, 'Tea house', 'tea', 0);
    INSERT INTO transactions (id, date, name, amount, category_id, account, is_deleted) VALUES
      (1, '2024-01-01', 'ON THE GROUP', -1, 1, 'Checking', 0), (2, '2024-01-02', 'ON A LEAF', -2, 3, 'Checking', 0),
      (3, '2024-01-03', 'OWN GROUP', -3, 4, 'Checking', 0), (4, '2024-01-04', 'HIDDEN', -4, 5, 'Checking', 1);
    INSERT INTO transactions (id, date, name, amount, category_id, account, source, parent_transaction_id) VALUES
      (5, '2024-01-04', 'PART OF HIDDEN', -4, 3, 'Checking', 'split', 4);
  `)
  // The rows of a bank need `source_ref`, a column that starts with format 4.
  if (version >= 4) writeBankRows(db, version)
  // From format 9 a rule that renames no longer files, so rules 1, 2 and 4 change their stage and
  // lose any category. Without this the file would claim format 9 with rules of format 8.
  if (version >= 9)
    db.exec("UPDATE rules SET stage = 'rename', category_id = NULL WHERE rename_merchant_to IS NOT NULL")
  // Category 3 is Groceries, inserted above. Ids are left to SQLite, which goes on from the
  // highest one in use, so plain rows don't collide with the telling ones.
  const insert = db.prepare(`
    INSERT INTO transactions (date, name, amount, category_id, account, fingerprint) VALUES (?, ?, ?, 3, 'Checking', ?)
  `)
  for (let row = 0; row < rows; row += 1) insert.run(dayOf(row), `MARKET ${row}`, -row / 100, `plain ${row}`)
}

/** Before format 7 a bank's transaction could land twice: here "x" three times, once hidden, and "y" once. */
function writeBankRows(db: Database.Database, version: number) {
  // Rows 10, 11 and 12 are one transaction that landed three times, and 13 landed once. Both 11
  // and 12 were split, so dropping the repeat 12 also has to deal with its part 15. The parts
  // carry the reference of their parent but have `split` as their source.
  db.exec(`
    CREATE TABLE connected_items (
      connection_id TEXT PRIMARY KEY, institution TEXT NOT NULL, accounts TEXT NOT NULL, cursor TEXT,
      last_pulled_at TEXT, created_at TEXT NOT NULL
    );
    CREATE INDEX idx_txn_source_ref ON transactions(source_ref);
    INSERT INTO transactions (id, date, name, amount, account, source, source_ref, is_deleted) VALUES
      (10, '2024-02-01', 'X HIDDEN', -9, 'Checking', 'plaid', 'x', 1), (11, '2024-02-01', 'X', -9, 'Checking', 'plaid', 'x', 0),
      (12, '2024-02-01', 'X AGAIN', -9, 'Checking', 'plaid', 'x', 0), (13, '2024-02-02', 'Y', -5, 'Checking', 'plaid', 'y', 0);
    INSERT INTO transactions (id, date, name, amount, account, source, source_ref, parent_transaction_id) VALUES
      (14, '2024-02-01', 'X PART', -9, 'Checking', 'split', 'x', 11),
      (15, '2024-02-01', 'X AGAIN PART', -9, 'Checking', 'split', 'x', 12);
  `)
  // Formats 4 and 6 keep the repeats, which is what their migration has to clear up.
  if (version < 7) return
  // The same result as migrating a file of format 6. The order matters: the unique index could not
  // be created while 10, 11 and 12 still shared `x`. Parts are outside the index, so 14 may keep
  // the reference of 11.
  db.exec(`
    DELETE FROM transactions WHERE id IN (12, 15);
    UPDATE transactions SET source_ref = NULL WHERE id = 10;
    CREATE UNIQUE INDEX idx_txn_plaid_ref ON transactions(source_ref)
      WHERE source = 'plaid' AND source_ref IS NOT NULL AND parent_transaction_id IS NULL;
  `)
}

function dayOf(row: number): string {
  // Days beyond the end of a month roll over: row 31 asks for 32 January and gives 2024-02-01. Row
  // 364 gives 2024-12-30 and row 365 starts again at 2024-01-01. Both the making and the printing
  // use UTC, so the time zone of the machine can't shift the day.
  return new Date(Date.UTC(2024, 0, 1 + (row % 365))).toISOString().slice(0, 10)
}
