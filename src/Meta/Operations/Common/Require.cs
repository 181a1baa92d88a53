namespace Pexa.Meta.Operations;

/// <summary>The conditions of commands, each with the words of its refusal.</summary>
static class Require
{
    public static ValidationResult That(bool holds, string otherwise) =>
        holds ? ValidationResult.Valid : ValidationResult.Invalid(otherwise);

    /// <summary>For offline commands, which have no stream to tell a refusal on.</summary>
    public static bool OrLog(bool holds, string otherwise)
    {
        if (!holds)
            Log.Error(otherwise);
        return holds;
    }
}
