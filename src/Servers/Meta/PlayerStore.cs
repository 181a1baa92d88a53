/*
 * Keeps players as serialized blobs in one SQLite table and maps logins to player ids in another.
 * The constructor creates both tables if needed, and every statement goes through Run on the one
 * connection that Dispose closes.
 */
using Google.Protobuf;
using Microsoft.Data.Sqlite;
using pexaDTO;

namespace Pexa.Servers;

/// <summary>The players and who logs in as which. A change is on the disk when a call returns.</summary>
sealed class PlayerStore : IDisposable
{
    readonly SqliteConnection database;

    public PlayerStore(string path)
    {
        // GetFullPath gives even a bare file name a directory to create.
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        database = new SqliteConnection(
            new SqliteConnectionStringBuilder { DataSource = path, Pooling = false }.ToString()
        );
        database.Open();
        Run("PRAGMA journal_mode = WAL");
        Run("PRAGMA synchronous = NORMAL");
        Run("CREATE TABLE IF NOT EXISTS players (id INTEGER PRIMARY KEY AUTOINCREMENT, data BLOB NOT NULL)");
        Run(
            "CREATE TABLE IF NOT EXISTS logins (login TEXT PRIMARY KEY, player INTEGER NOT NULL REFERENCES players(id))"
        );
    }

    /// <summary>
    /// Without a matching row the scalar is null, which the cast passes on as null.
    /// </summary>
    public long? FindPlayer(string login) => (long?)Run("SELECT player FROM logins WHERE login = $1", login);

    public Player? Load(long id) =>
        Run("SELECT data FROM players WHERE id = $1", id) is byte[] data ? Player.Parser.ParseFrom(data) : null;

    /// <summary>
    /// Only updates: for an id without a row, nothing is stored.
    /// </summary>
    public void Save(Player player) =>
        Run("UPDATE players SET data = $1 WHERE id = $2", player.ToByteArray(), player.PlayerId);

    /// <summary>Gives the player its id, and the login this player.</summary>
    public void Create(string login, Player player)
    {
        using var whole = database.BeginTransaction();
        // The blob contains the id, which exists only after the insert. So an empty row goes in
        // first and Save fills it; the transaction keeps a failure from leaving that empty row
        // behind.
        player.PlayerId = (long)Run("INSERT INTO players (data) VALUES ($1) RETURNING id", Array.Empty<byte>())!;
        Save(player);
        Run("INSERT OR REPLACE INTO logins (login, player) VALUES ($1, $2)", login, player.PlayerId);
        whole.Commit();
    }

    /// <summary>
    /// Only the login goes; the player's row stays and can still be loaded by id.
    /// </summary>
    public void Forget(string login) => Run("DELETE FROM logins WHERE login = $1", login);

    object? Run(string sql, params ReadOnlySpan<object> values)
    {
        using var command = database.CreateCommand();
        command.CommandText = sql;
        // Values bind by position, the first one to $1.
        for (var i = 0; i < values.Length; i++)
            command.Parameters.AddWithValue($"${i + 1}", values[i]);
        return command.ExecuteScalar();
    }

    public void Dispose() => database.Dispose();
}
