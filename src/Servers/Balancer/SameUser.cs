using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Engine.Hosting;
using Kestro.Encryption;

namespace Pexa.Servers;

/// <summary>Lets the programs of one user find each other's servers, although other users of this machine may run
/// servers as well. The programs share files in the user's data folder that nobody else can read.</summary>
static class SameUser
{
    const int SecretLength = 32;

    /// <summary>Signs a question with the user's secret. Whoever gets the right answer from a port knows that a program
    /// of the same user listens there. The port is signed too, because a stranger could pass the question on to
    /// another port.</summary>
    /// <returns>Null if there is no folder for the secret.</returns>
    public static string? Sign(int port, string question) =>
        InFolder(() =>
        {
            DataFolder.Require("keys");
            var secret = LocalKeys.Get("servers", SecretLength);
            return Convert.ToHexString(HMACSHA256.HashData(secret, Encoding.UTF8.GetBytes($"{port} {question}")));
        });

    /// <summary>The port that the user's programs took when a stranger held the wanted one; null if there was no need
    /// for that.</summary>
    public static int? SubstituteFor(int port) =>
        InFolder(() =>
            File.Exists(NoteOf(port)) && int.TryParse(File.ReadAllText(NoteOf(port)), out var substitute)
                ? substitute
                : (int?)null
        );

    /// <param name="substitute">The port that the other programs of the user find from now on; null if they find the
    /// servers at the wanted port again.</param>
    public static void SetSubstitute(int port, int? substitute) =>
        InFolder(() =>
        {
            if (substitute is { } other)
                SafeFile.Write(NoteOf(port), other.ToString(CultureInfo.InvariantCulture));
            else if (File.Exists(NoteOf(port)))
                File.Delete(NoteOf(port));
            return true;
        });

    static string NoteOf(int port) => Path.Combine(DataFolder.Path, "servers", $"instead-of-{port}.txt");

    /// <summary>Works in the folder that all games of the user share. Where that can't be used, at least the games with
    /// the same data folder find each other.</summary>
    static T? InFolder<T>(Func<T> work)
    {
        foreach (var folder in new[] { DataFolder.OfUser, DataFolder.Path })
        {
            try
            {
                using var _ = DataFolder.Use(folder);
                return work();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                Log.Once(
                    LogLevel.Warning,
                    $"Other games of this user can't find the servers through {folder}: {error.Message}"
                );
            }
        }
        return default;
    }
}
