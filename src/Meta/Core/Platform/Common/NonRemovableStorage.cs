using System.Text;
using Kestro.Libs.IO;
using Newtonsoft.Json;

namespace Pexa.Meta.Platform.Common;

/// <summary>Stores values that are kept when the player's data is deleted.</summary>
public interface INonRemovableStorage : IKeyValueStorage;

/// <summary>The file has a copy, as without these values the game asks again how to sign in.</summary>
public sealed class NonRemovableStorage() : KeyValueStorage(FileName), INonRemovableStorage
{
    public const string FileName = "nonRemovableStorage.dat";

    public override void Clear() => throw new InvalidOperationException("Attempt to clear nonRemovableStorage");

    protected override void WriteFile(string json) => TwinFile.WriteOften(StoragePath, Encoding.UTF8.GetBytes(json));

    protected override string? ReadFile() => TwinFile.Read(StoragePath, IsSound);

    static bool IsSound(string json)
    {
        try
        {
            return Parse(json) != null;
        }
        catch (JsonException)
        {
            return false;
        }
    }
}
