using CarrowmoorDTO;

namespace Pexa.Servers;

/// <summary>An error that is sent to the client as the answer to its request.</summary>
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

    /// <summary>Shortens a text that may contain what a client sent, so that it can't fill the log.</summary>
    public static string Short(string text) => text.Length <= MaxLength ? text : $"{text[..MaxLength]}...";
}
