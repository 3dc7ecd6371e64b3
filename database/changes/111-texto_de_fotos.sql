-- Photos of all usual kinds are offered at once.
UPDATE multileng SET multil_desc = 'Imágenes,*.jpg;*.jpeg;*.png;*.gif;*.bmp'
 WHERE multil_codigo = 11813 AND idi_pk = 1
 AND multil_desc = 'Imágenes JPG (*.jpg),*.jpg,Imágenes GIF (*.gif),*.gif,Imágenes BMP (*.bmp),*.bmp';
UPDATE multileng SET multil_desc = 'Pictures,*.jpg;*.jpeg;*.png;*.gif;*.bmp'
 WHERE multil_codigo = 11813 AND idi_pk = 2
 AND multil_desc = 'JPG pictures (*.jpg),*.jpg,GIF pictures (*.gif),*.gif,BMP pictures (*.bmp),*.bmp';
