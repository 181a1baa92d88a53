/*
 * Compares the server's hash with the client's last commit and shows the outcome by text and
 * color. OnAwake puts in the waiting text through the same setter that later takes the real hash,
 * so UpdateLabel has to tell the placeholder from a hash before it compares.
 */
using Engine.UI;

namespace Pexa.Client.UI.DiagnosticUI;

/// <summary>Shows in the label on the same object whether server and client were built from the same commit.</summary>
public sealed class GitHashLabel : SceneBehaviour
{
    public const string DefaultServerGitHash = "Waiting For Server";
    const int ShownDigits = 12;

    static readonly Color Red = new(1, 0, 0, 1);

    /// <summary>
    /// Server hash of the last mismatch that was logged. Setting the same wrong hash again
    /// refreshes the label but doesn't repeat the error in the log.
    /// </summary>
    string? _logged;

    public string? ServerGitHash
    {
        set => UpdateLabel(value, VersionManager.LastCommitSha);
    }

    protected override void OnAwake() => ServerGitHash = DefaultServerGitHash;

    public void UpdateLabel(string? serverHash, string clientHash)
    {
        if (serverHash == DefaultServerGitHash)
            Show(serverHash, new Color(1, 0.92156863f, 0.015686275f, 1));
        else if (string.IsNullOrEmpty(serverHash))
            Show("serverHash.IsNullOrEmpty", Red);
        else if (serverHash == clientHash)
            Show(clientHash[..Math.Min(ShownDigits, clientHash.Length)], Color.White.WithAlpha(0.75f));
        else
        {
            var text = $"Error! Server hash:{serverHash} and Client hash:{clientHash} is different!";
            Show(text, Red);
            if (_logged != serverHash)
                Log.Error(text);
            _logged = serverHash;
        }
    }

    void Show(string text, Color color)
    {
        var label = Object.Get<Label>()!;
        label.Text = text;
        label.Color = color;
    }
}
