using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>
/// Replaces an analytics service in this build. Each event is written as a line of <c>outside/SERVICE.jsonl</c> in the
/// data folder.
/// </summary>
public sealed class FileEventSink(string service) : IEventSink
{
    string? _userId;

    /// <summary>
    /// Sets the user of the following events. The id contains the player's login, so only a hash of it is written.
    /// </summary>
    public void Start(string userId) =>
        _userId = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(userId)), 0, 8);

    public void Send(string name, IReadOnlyDictionary<string, object> parameters)
    {
        var line = JsonConvert.SerializeObject(
            new
            {
                name,
                user = _userId,
                parameters,
            }
        );
        try
        {
            File.AppendAllLines(Path.Combine(DataFolder.Require("outside"), $"{service}.jsonl"), [line]);
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"The event {name} is lost: {error.Message}");
        }
    }
}
