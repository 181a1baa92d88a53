using Engine.Hosting;
using Google.Protobuf;
using Microsoft.Data.Sqlite;
using pexaDTO;
using Account = quibDTO.Account;
using AuthType = Kestro.Networking.Proto.AuthType;

namespace Pexa.Servers;

/// <summary>The database of players and their logins. The first write opens a transaction, and nothing is saved before
/// <see cref="Commit"/>.</summary>
sealed class PlayerStore : IDisposable
{
    readonly SqliteConnection _database;
    readonly SavedCopy _copy;
    SqliteTransaction? _transaction;
    bool _isCopyOld = true;

    /// <exception cref="LockedFolderException">The database can't be opened or written.</exception>
    public PlayerStore(string path)
    {
        var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        Directory.CreateDirectory(folder);
        _copy = new SavedCopy(path);
        Restored = _copy.RestoreIfNeeded();
        try
        {
            if (!File.Exists(path))
                SafeFile.Create(path, ownerOnly: true).Dispose();
            _database = Connect(path);
            Prepare();
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            _database?.Dispose();
            throw new LockedFolderException(folder, error);
        }
        UpdateCopy();
    }

    void Prepare()
    {
        Run("PRAGMA journal_mode = WAL");

        // A client forgets its offline requests once they are accepted, so committed changes must survive a power cut.
        Run("PRAGMA synchronous = FULL");
        Run(
            "CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY AUTOINCREMENT, data BLOB NOT NULL, notes TEXT NOT NULL)"
        );
        Run(
            """
            CREATE TABLE IF NOT EXISTS logins (
                kind INTEGER NOT NULL, login TEXT NOT NULL, player INTEGER NOT NULL REFERENCES players(id), PRIMARY KEY (kind, login))
            """
        );
        Run("CREATE TABLE IF NOT EXISTS receipts (id TEXT PRIMARY KEY)");

        // A file that can only be read is opened without an error. This writes a value that stays the same.
        Run("PRAGMA user_version = 0");
    }

    /// <summary>What was restored when a damaged database was opened; null if the database was sound.</summary>
    public RestoredPlayers? Restored { get; }

    public static SqliteConnection Connect(string path)
    {
        var options = new SqliteConnectionStringBuilder { DataSource = path, Pooling = false };
        var connection = new SqliteConnection(options.ToString());
        connection.Open();
        return connection;
    }

    public long? FindPlayer(Account account) =>
        (long?)Run("SELECT player FROM logins WHERE kind = $1 AND login = $2", (int)account.AuthType, account.Login);

    public List<Account> AccountsOf(long playerId)
    {
        using var command = Command("SELECT kind, login FROM logins WHERE player = $1 ORDER BY kind, login", playerId);
        using var rows = command.ExecuteReader();
        var accounts = new List<Account>();
        while (rows.Read())
            accounts.Add(new Account { AuthType = (AuthType)rows.GetInt32(0), Login = rows.GetString(1) });
        return accounts;
    }

    public StoredPlayer? Load(long playerId)
    {
        using var command = Command("SELECT data, notes FROM players WHERE id = $1", playerId);
        using var rows = command.ExecuteReader();
        return rows.Read() ? Read(rows) : null;
    }

    /// <summary>Finds the players with an unpaid match in their notes.</summary>
    public List<long> FindInUnpaidMatches()
    {
        using var command = Command("SELECT id FROM players WHERE notes ->> 'UnpaidMatch' IS NOT NULL");
        using var rows = command.ExecuteReader();
        var ids = new List<long>();
        while (rows.Read())
            ids.Add(rows.GetInt64(0));
        return ids;
    }

    /// <summary>Reads a player from a row that contains their data and notes.</summary>
    public static StoredPlayer Read(SqliteDataReader row) =>
        new(Player.Parser.ParseFrom((byte[])row[0]), PlayerNotes.Parse(row.GetString(1)));

    /// <summary>Reserves the id of a new player, who has to be saved in the same transaction.</summary>
    public long NewPlayerId() => (long)Write("INSERT INTO players (data, notes) VALUES (x'', '{}') RETURNING id")!;

    public void Save(StoredPlayer stored) =>
        Write(
            "UPDATE players SET data = $1, notes = $2 WHERE id = $3",
            stored.Player.ToByteArray(),
            stored.Notes.ToJson(),
            stored.Player.PlayerId
        );

    public void Delete(long playerId)
    {
        Write("DELETE FROM logins WHERE player = $1", playerId);
        Write("DELETE FROM players WHERE id = $1", playerId);
    }

    /// <summary>Links an account to this player, and unlinks it from any other.</summary>
    public void Link(Account account, long playerId) =>
        Write(
            "INSERT OR REPLACE INTO logins (kind, login, player) VALUES ($1, $2, $3)",
            (int)account.AuthType,
            account.Login,
            playerId
        );

    public void Unlink(Account account) =>
        Write("DELETE FROM logins WHERE kind = $1 AND login = $2", (int)account.AuthType, account.Login);

    /// <summary>Stores the id of a receipt. Returns false if any player has handed in this receipt before.</summary>
    public bool TryAddReceipt(string id) =>
        Write("INSERT OR IGNORE INTO receipts (id) VALUES ($1) RETURNING id", id) != null;

    public void Commit()
    {
        _transaction?.Commit();
        _isCopyOld |= _transaction != null;
        Rollback();
    }

    /// <summary>Updates the backup copy of the database. This takes a moment, so it should be done when the server is
    /// idle, such as after the last player has left.</summary>
    public void UpdateCopy()
    {
        if (!_isCopyOld || _transaction != null)
            return;
        _copy.Update(_database);
        _isCopyOld = false;
    }

    /// <summary>Discards what was written since the last commit.</summary>
    public void Rollback()
    {
        _transaction?.Dispose();
        _transaction = null;
    }

    object? Write(string sql, params ReadOnlySpan<object> values)
    {
        _transaction ??= _database.BeginTransaction();
        return Run(sql, values);
    }

    object? Run(string sql, params ReadOnlySpan<object> values)
    {
        using var command = Command(sql, values);
        return command.ExecuteScalar();
    }

    SqliteCommand Command(string sql, params ReadOnlySpan<object> values)
    {
        var command = _database.CreateCommand();
        command.CommandText = sql;
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i + 1}", values[i]);
        return command;
    }

    public void Dispose()
    {
        Rollback();
        UpdateCopy();
        _database.Dispose();
    }
}
