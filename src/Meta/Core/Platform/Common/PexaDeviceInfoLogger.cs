/*
 * Extends the log data of the base class with the platform, processor and architecture of the
 * machine; a base entry of the same name is overwritten.
 */
using Kestro.Logs;
using Newtonsoft.Json.Linq;

namespace Pexa.Meta.Platform.Common;

/// <summary>Collects the information about the machine that the server gets.</summary>
public sealed class PexaDeviceInfoLogger : DeviceInfoLogger
{
    public override JObject GetLogData()
    {
        var data = base.GetLogData();
        data["osFamily"] = Engine.Hosting.Device.Platform.ToString();
        // Describes the operating system, so a 32-bit process on a 64-bit system gets true as
        // well.
        data["has64ABI"] = Environment.Is64BitOperatingSystem;
        data["ABIs"] = new JArray(Engine.Hosting.Device.Architecture);
        data["sandbox"] = "NotSandboxed";
        data["cpuType"] = Engine.Hosting.Device.ProcessorType;
        return data;
    }
}
