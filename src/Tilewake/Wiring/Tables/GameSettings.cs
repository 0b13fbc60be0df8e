using Tilewake.Frame;
using Tilewake.Outside;
using Tilewake.Persistence;
using Tilewake.Presentation;
using Tilewake.Services;
using Tilewake.Tools;

namespace Tilewake.Wiring;

public sealed record GameSettingsTable(MapSetting MapSetting, int TutorialSeed, string DefaultBrushName, int DefaultBrushSize,
    SlotVo[] SaveSlots, CloudSettings Clouds, RemoteLogSetting RemoteLog)
    : IMapSettings, ITutorialSettings, IBrushSettings, ISaveSlotsDatabase, ICloudDatabase, IRemoteLogSettings, ITable
{
    int ISaveSlotsDatabase.Count => SaveSlots.Length;
    public SlotVo GetSlot(int index) => SaveSlots[index];

    public void Check(TableCheck check)
    {
        check.That(int.IsPow2(MapSetting.Width) && int.IsPow2(MapSetting.Height) && MapSetting.Width >= 32 && MapSetting.Height >= 32,
            "mapSetting", "both sides must be powers of two from 32 on");
        check.Address(RemoteLog.Host, "remoteLog");
    }
}
