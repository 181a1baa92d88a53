using Engine.Hosting;
using Google.Protobuf;
using Microsoft.Data.Sqlite;
using Newtonsoft.Json;

namespace Pexa.Servers;

/// <summary>Tells that the database of players was damaged and was replaced when the server started.</summary>
/// <param name="CopiedAt">When the backup copy that replaced it was made, in local time; null if there was no copy and
/// the database is empty now.</param>
public sealed record RestoredPlayers(DateTime? CopiedAt);

/// <summary>The last good backup copy of the players' database. It is kept beside the database, and replaces it when
/// that is damaged.</summary>
sealed class SavedCopy(string database)
{
    const int Corrupt = 11,
        NoDatabase = 26;

    readonly string _path = $"{database}.good";

    /// <summary>Replaces the database by the backup copy if it is damaged or missing, and keeps the damaged file under
    /// another name. It must be called before the database is opened.</summary>
    /// <returns>What was restored; null if the database is sound.</returns>
    public RestoredPlayers? RestoreIfNeeded()
    {
        if (DamageOf(database) is not { } damage)
            return null;

        // The write-ahead log of the damaged database must not be applied to the copy.
        foreach (var pending in new[] { $"{database}-wal", $"{database}-shm" })
            if (File.Exists(pending))
                File.Move(pending, $"{pending}.damaged", overwrite: true);

        if (!File.Exists(_path) || DamageOf(_path) != null)
        {
            if (File.Exists(database))
                SafeFile.SetAside(database, damage);
            return new RestoredPlayers(CopiedAt: null);
        }

        // The damaged file stays until the copy replaces it. If the program is killed in between, the next start
        // restores the copy.
        var copiedAt = File.GetLastWriteTime(_path);
        if (File.Exists(database))
            File.Copy(database, $"{database}.damaged", overwrite: true);
        SafeFile.Write(database, File.ReadAllBytes(_path), ownerOnly: true);
        Log.Warning($"The copy of {copiedAt:yyyy-MM-dd HH:mm} takes the place of {database}: {damage}");
        return new RestoredPlayers(copiedAt);
    }

    /// <summary>Copies the current database. It must not be called during a transaction.</summary>
    public void Update(SqliteConnection connection)
    {
        var newPath = $"{_path}.{Guid.NewGuid():N}.new";
        try
        {
            SafeFile.Create(newPath, ownerOnly: true).Dispose();
            using (var command = connection.CreateCommand())
            {
                command.CommandText = "VACUUM INTO $path";
                command.Parameters.AddWithValue("$path", newPath);
                command.ExecuteNonQuery();
            }
            using (var file = File.OpenHandle(newPath, access: FileAccess.ReadWrite))
                RandomAccess.FlushToDisk(file);
            File.Move(newPath, _path, overwrite: true);
        }
        catch (Exception error) when (error is SqliteException or IOException or UnauthorizedAccessException)
        {
            var reason = error.Message.Replace(newPath, _path);
            Log.Once(LogLevel.Warning, $"The copy of {database} can't be brought up to date: {reason}");
            if (File.Exists(newPath)) // File.Delete throws if the folder is gone.
                File.Delete(newPath);
        }
    }

    /// <summary>Describes what is wrong with a database; null if it is sound. Every player is read, because SQLite has
    /// no checksums for its data.</summary>
    string? DamageOf(string path)
    {
        // Without a backup copy, a missing or empty file is a database that was never written.
        if (new FileInfo(path) is not { Exists: true, Length: > 0 })
            return File.Exists(_path) ? "it is missing or empty" : null;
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
            // Other errors, such as a locked file, don't mean damage. They occur again when the database is used, and
            // are reported there.
            return error.SqliteErrorCode is Corrupt or NoDatabase ? error.Message : null;
        }
        catch (Exception error) when (error is InvalidProtocolBufferException or JsonException)
        {
            return $"a player can't be read: {error.Message}";
        }
    }
}
