using Engine.Content;
using Kestro.ConfigVersioning;

namespace Pexa.Meta.Configs;

public interface IReadOnlyDataProvider<out TData>
{
    TData Data { get; }
}

public interface IWritableDataProvider<in TData>
{
    bool TryOverwrite(TData data);
}

/// <summary>Gives access to the configuration archive that this session uses.</summary>
public interface IConfigsProvider : IReadOnlyDataProvider<Decryptor>
{
    /// <summary>Returns the folder with the variants for the player's test group; empty if they are in none.</summary>
    string GetJsonAbDir();
}

/// <summary>Loads the archive that came with the game.</summary>
public sealed class IncludedInBuildConfigDataProvider(ContentFolder content, ArchiveKeys keys)
    : IReadOnlyDataProvider<Decryptor>
{
    public Decryptor Data => field ??= Load(content.PathOf("config"));

    Decryptor Load(string folder) =>
        Directory.Exists(folder)
            ? new Decryptor(BuiltInArchive.Load(folder, keys), keys)
            : throw new InvalidOperationException($"[Missing Asset] Couldn't load archive at path {folder}");
}

/// <summary>Chooses between the archive that came with the game and the one that was downloaded. A downloaded archive
/// that is damaged or has a wrong signature is ignored.</summary>
/// <param name="keepsSaved">Whether the downloaded archive is used whatever its version, because a tester has chosen
/// another server.</param>
public sealed class ConfigsProvider(
    IReadOnlyDataProvider<Decryptor> includedInBuild,
    ArchiveKeys keys,
    string archivePath,
    string abTag,
    bool keepsSaved = false
) : IConfigsProvider, IWritableDataProvider<Decryptor>
{
    Decryptor? _currentArchive;

    public string ArchivePath => PexaPathsUtil.GameDataCombine(archivePath);
    public Decryptor Data => _currentArchive ??= ChooseArchive();

    public string GetJsonAbDir() => string.IsNullOrWhiteSpace(abTag) ? "" : $"ab/{abTag}";

    /// <summary>Replaces the archive if the new one is newer, or belongs to another server. Settings that were already
    /// read don't change.</summary>
    public bool TryOverwrite(Decryptor newConfig)
    {
        if (VersionOf(newConfig) is not { } offered)
        {
            Log.Error("[SettingsProvider] Overwrite config error: the archive is damaged or signed by a stranger");
            return false;
        }
        if (!ConfigUtil.ConfigVersionGreater(offered, VersionOf(Data)!, sameServerOnly: false) || !Save(newConfig))
            return false;
        _currentArchive = newConfig;
        return true;
    }

    Decryptor ChooseArchive()
    {
        var included = includedInBuild.Data;
        var includedVersion =
            VersionOf(included)
            ?? throw new ContentException("config/version.json needs a version such as \"1.0.0.1-pexa\" as \"full\".");
        var saved = ReadSaved();
        if (saved != null && saved.Bytes.AsSpan().SequenceEqual(included.Bytes))
            return included;

        if (saved != null && VersionOf(saved) is { } savedVersion)
        {
            if (keepsSaved || IsNewer(savedVersion, includedVersion))
                return saved;
            if (!ConfigUtil.ConfigVersionsEqual(savedVersion, includedVersion))
                Log.Warning(
                    $"[SettingsProvider] Included In Build version {includedVersion.Full} is greater than saved {savedVersion.Full}"
                );
        }
        else if (saved != null)
            SafeFile.SetAside(ArchivePath, "it is damaged or signed by a stranger.");
        Save(included);
        return included;
    }

    /// <summary>Whether the downloaded archive is used instead of the included one. If their versions are equal, the
    /// included one is used, because its files may have been edited since.</summary>
    static bool IsNewer(ConfigVersion saved, ConfigVersion included) =>
        ConfigUtil.SameServer(saved, included)
            ? saved.Version > included.Version
            : VariedVersionContainer.Compare(included.Version, saved.Version, 3)
                != VariedVersionContainer.EqualityVersion.More;

    Decryptor? ReadSaved()
    {
        try
        {
            return File.Exists(ArchivePath) ? new Decryptor(File.ReadAllBytes(ArchivePath), keys) : null;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Warning($"{ArchivePath} can't be read: {error.Message}");
            return null;
        }
    }

    bool Save(Decryptor archive)
    {
        try
        {
            SafeFile.Write(ArchivePath, archive.Bytes, throughCaches: false);
            Log.Info("[SettingsProvider] Overwrite config finished");
            return true;
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Log.Error($"[SettingsProvider] Overwrite config error: {error}");
            return false;
        }
    }

    static ConfigVersion? VersionOf(Decryptor archive) => archive.ReadVersion();
}
