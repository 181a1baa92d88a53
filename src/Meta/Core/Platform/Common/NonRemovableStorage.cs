namespace Pexa.Meta.Platform.Common;

/// <summary>Stores values that are kept when the player's data is deleted.</summary>
public interface INonRemovableStorage : IKeyValueStorage;

public sealed class NonRemovableStorage() : KeyValueStorage(FileName), INonRemovableStorage
{
    public const string FileName = "nonRemovableStorage.dat";

    public override void Clear() => throw new InvalidOperationException("Attempt to clear nonRemovableStorage");
}
