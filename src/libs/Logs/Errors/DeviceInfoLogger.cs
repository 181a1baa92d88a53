/*
 * Gathers hardware, screen and system data into a new JSON object at each call, so values such as
 * the screen size are those of that moment, and an override can extend the base result without
 * affecting later calls.
 */
using Engine.Hosting;
using Newtonsoft.Json.Linq;

namespace Kestro.Logs;

/// <summary>Describes the machine for reports.</summary>
public class DeviceInfoLogger
{
    public virtual JObject GetLogData() =>
        new()
        {
            ["device"] = Device.Model,
            ["OS"] = Device.System,
            ["RAM"] = Device.MemoryMB,
            ["CPU"] = Device.ProcessorCount,
            ["screenWidth"] = Device.Screen.Width,
            ["screenHeight"] = Device.Screen.Height,
            ["processorFrequencyMHz"] = Device.ProcessorMHz,
            ["graphicsDeviceName"] = Device.Graphics.Name,
            ["graphicsDeviceVersion"] = Device.Graphics.Version,
            ["graphicsMemorySize"] = Device.Graphics.MemoryMB,
            ["graphicsShaderLevel"] = Device.Graphics.ShaderLevel,
            ["apiLevel"] = "0",
            ["OSVersion"] = Environment.OSVersion.Version.ToString(),
            ["gamepad"] = Device.HasGamepad,
        };
}
