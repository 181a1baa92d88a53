using Kestro.Logs;

namespace Pexa.Platform;

public interface IConfigVersionSetter
{
    void SetConfigVersion(string version);
}

/// <summary>Main log of a run. Its records contain the version of the configuration.</summary>
public sealed class PexaEditorLogger(string buildVersion) : EditorLogger(buildVersion), IConfigVersionSetter
{
    public void SetConfigVersion(string version) => ConfigVersion = version;
}
