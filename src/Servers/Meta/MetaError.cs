using CarrowmoorDTO;

namespace Pexa.Servers;

/// <summary>An error that the client is to be told.</summary>
sealed class MetaError(Enum code, string? message = null) : Exception(message ?? $"{code}")
{
    public int Code { get; } = Convert.ToInt32(code);

    public static void Unless(bool condition, Enum code)
    {
        if (!condition)
            throw new MetaError(code);
    }

    public ServerToClient AnswerTo(ClientToServer packet) =>
        new()
        {
            Id = packet.Id,
            Cmd = packet.Cmd,
            ErrorCode = Code,
            ErrorMessage = LogText.Short(Message),
        };
}

static class LogText
{
    const int MaxLength = 500;

    /// <summary>For texts that may hold what a client sent, which must not fill the log.</summary>
    public static string Short(string text) => text.Length <= MaxLength ? text : $"{text[..MaxLength]}...";
}
