using System.Security.Cryptography;
using System.Text;
using Newtonsoft.Json;
using Pexa.Platform.Outside;

namespace Pexa.Meta.PresentationModels;

/// <summary>Stands in for a service that counts events: each is a line of <c>outside/SERVICE.jsonl</c> in the data folder.</summary>
public sealed class FileEventSink(string service) : IEventSink
{
    string? _userId;

    /// <summary>The id holds the player's login, so the file gets only a digest of it.</summary>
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
