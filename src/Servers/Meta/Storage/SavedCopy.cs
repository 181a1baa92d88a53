using Engine.Hosting;
using Google.Protobuf;
using Microsoft.Data.Sqlite;
using Newtonsoft.Json;

namespace Pexa.Servers;

/// <summary>The database of players was damaged, and was replaced as the server started.</summary>
/// <param name="CopiedAt">When the copy that took its place was made, in local time; null where there was none, and all begin anew.</param>
public sealed record RestoredPlayers(DateTime? CopiedAt);

/// <summary>The last good copy of the players' database. It lies beside the database, and takes its place when that is damaged.</summary>
sealed class SavedCopy(string database)
{
    const int Corrupt = 11,
        NoDatabase = 26;

    readonly string _path = $"{database}.good";

    /// <summary>Call it before the database is opened. The damaged one is set aside.</summary>
    /// <returns>Null where nothing is damaged.</returns>
    public RestoredPlayers? RestoreIfNeeded()
    {
        if (!File.Exists(database) || DamageOf(database) is not { } damage)
            return null;

        // Changes that the old database has yet to take in must not get into the new one.
        foreach (var pending in new[] { $"{database}-wal", $"{database}-shm" })
            if (File.Exists(pending))
                File.Move(pending, $"{pending}.damaged", overwrite: true);

        if (!File.Exists(_path) || DamageOf(_path) != null)
        {
            SafeFile.SetAside(database, damage);
            return new RestoredPlayers(CopiedAt: null);
        }

        // The damaged file stays until the copy replaces it: who is killed in between restores it at the next start.
        var copiedAt = File.GetLastWriteTime(_path);
        File.Copy(database, $"{database}.damaged", overwrite: true);
        SafeFile.Write(database, File.ReadAllBytes(_path));
        Log.Warning($"{database} is damaged ({damage}). The copy of {copiedAt:yyyy-MM-dd HH:mm} takes its place.");
        return new RestoredPlayers(copiedAt);
    }

    /// <summary>Copies the database as it is now. Outside of transactions only.</summary>
    public void Update(SqliteConnection connection)
    {
        var beside = $"{_path}.{Guid.NewGuid():N}.new";
        try
        {
            using (var command = connection.CreateCommand())
            {
                command.CommandText = "VACUUM INTO $path";
                command.Parameters.AddWithValue("$path", beside);
                command.ExecuteNonQuery();
            }
            using (var file = File.OpenHandle(beside, access: FileAccess.ReadWrite))
                RandomAccess.FlushToDisk(file);
            File.Move(beside, _path, overwrite: true);
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            Log.Once(LogLevel.Warning, $"The copy of {database} can't be brought up to date: {error.Message}");
            File.Delete(beside);
        }
    }

    /// <summary>What is wrong with a database, or null. Every player is read, since the database itself keeps no sums of its bytes.</summary>
    string? DamageOf(string path)
    {
        // An empty file is a database that was never written, or one that was cut.
        if (new FileInfo(path).Length == 0)
            return File.Exists(_path) ? "it is empty" : null;
        try
        {
            using var connection = PlayerStore.Connect(path);
            using var command = connection.CreateCommand();
            command.CommandText = "PRAGMA integrity_check(1)";
            if (command.ExecuteScalar() is string found and not "ok")
                return found;
            command.CommandText = "SELECT data, notes FROM players";
            using var rows = command.ExecuteReader();
            while (rows.Read())
                PlayerStore.Read(rows);
            return null;
        }
        catch (SqliteException error)
        {
            // Other errors are no damage, and come up again where the database is used.
            return error.SqliteErrorCode is Corrupt or NoDatabase ? error.Message : null;
        }
        catch (Exception error) when (error is InvalidProtocolBufferException or JsonException)
        {
            return $"a player can't be read: {error.Message}";
        }
    }
}
