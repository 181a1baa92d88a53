using Kestro.Logs;

namespace Pexa.Platform;

public interface IConfigVersionSetter
{
    void SetConfigVersion(string version);
}

/// <summary>The log of a run, with the version of its configuration.</summary>
public sealed class PexaEditorLogger(string buildVersion) : EditorLogger(buildVersion), IConfigVersionSetter
{
    public void SetConfigVersion(string version) => ConfigVersion = version;
}
