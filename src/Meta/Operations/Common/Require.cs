namespace Pexa.Meta.Operations;

/// <summary>Checks the conditions of commands, each with an error message.</summary>
static class Require
{
    public static ValidationResult That(bool holds, string otherwise) =>
        holds ? ValidationResult.Valid : ValidationResult.Invalid(otherwise);

    /// <summary>Logs the message if the condition isn't met. It is meant for offline commands, which have no stream
    /// that could report an error.</summary>
    public static bool OrLog(bool holds, string otherwise)
    {
        if (!holds)
            Log.Error(otherwise);
        return holds;
    }
}
