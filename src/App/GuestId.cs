using System.Security.Cryptography;

namespace Pexa.App;

/// <summary>The id by which a guest is known to match servers. It is random, so that nobody can name another guest's. It
/// is kept in a file, so that whoever starts the game again gets their hero back. Games that run at the same time have
/// different ids, because each holds its file open.</summary>
sealed class GuestId : IDisposable
{
    const int MostGames = 16;
    readonly FileStream? _file;

    public GuestId(string folder)
    {
        Span<byte> bytes = stackalloc byte[sizeof(long)];
        _file = Open(folder);
        if (_file == null || _file.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false) < bytes.Length)
        {
            RandomNumberGenerator.Fill(bytes);
            _file?.SetLength(0);
            _file?.Write(bytes);
            _file?.Flush();
        }
        Value = BitConverter.ToInt64(bytes) & long.MaxValue;
    }

    public long Value { get; }

    static FileStream? Open(string folder)
    {
        for (var game = 1; game <= MostGames; game++)
            try
            {
                Directory.CreateDirectory(folder);
                var path = Path.Combine(folder, $"guest-{game}");
                return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // Another game holds this file, or none can be written. Then the id lasts as long as the program.
            }
        return null;
    }

    public void Dispose() => _file?.Dispose();
}
