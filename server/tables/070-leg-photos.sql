-- The picture that was uploaded last for a leg, until the leg is saved with it.
alter table leg_settings add column new_photo text;
